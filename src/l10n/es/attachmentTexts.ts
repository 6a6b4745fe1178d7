import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('es');

export const attachmentTexts: Partial<Texts> = {
  attachmentLink: 'Enlace',
  attachmentsCount: (count) => plural(count, { one: '1 adjunto', other: `${count} adjuntos` }),
  attachmentDownloadIncomplete: (failedCount, totalCount) =>
    `Descarga de adjuntos incompleta: fallaron ${failedCount}/${totalCount} adjuntos y se reintentará en la próxima sincronización.`,
};
