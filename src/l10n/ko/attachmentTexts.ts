import type { Texts } from '#l10n';

export const attachmentTexts: Partial<Texts> = {
  syncCompleteAttachmentsNeedAttention: (count) => `동기화 완료, 첨부 ${count}개 확인 필요`,
  attachmentsCount: (count) => `첨부 파일 ${count}개`,
};
