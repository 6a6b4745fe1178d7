import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('de');

export const attachmentTexts: Partial<Texts> = {
  cameraUnavailable: 'Kamera ist nicht verfügbar. Berechtigungen oder Gerätestatus prüfen',
  cameraFlash: 'Blitz',
  cameraGrid: 'Raster',
  attachmentLink: 'Link',
  attachmentsCount: (count) => plural(count, { one: '1 Anhang', other: `${count} Anhänge` }),
  voiceTooLarge: (limit) => `Sprachnotizen dürfen höchstens ${limit} groß sein.`,
  fileTooLarge: (limit) => `Dateien dürfen höchstens ${limit} groß sein.`,
};
