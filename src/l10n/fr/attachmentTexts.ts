import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('fr');

export const attachmentTexts: Partial<Texts> = {
  cameraRetake: 'Reprendre',
  attachmentLink: 'Lien',
  attachmentsCount: (count) =>
    plural(count, { zero: '0 pièces jointes', one: '1 pièce jointe', other: `${count} pièces jointes` }),
  attachmentImage: 'Images',
};
