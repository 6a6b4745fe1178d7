import type { Texts } from '#l10n';

export const attachmentTexts: Partial<Texts> = {
  attachmentsCount: (count) => `添付ファイル ${count} 件`,
};
