import type { Texts } from '#l10n';

export const noteTexts: Partial<Texts> = {
  deleteTemplateConfirm: (name) => `'${name}' 템플릿을 삭제하시겠습니까?`,
};
