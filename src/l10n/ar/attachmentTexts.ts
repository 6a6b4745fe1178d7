import type { Texts } from '#l10n';

export const attachmentTexts: Partial<Texts> = {
  attachmentsCount: (count) => `${count} مرفق`,
};
