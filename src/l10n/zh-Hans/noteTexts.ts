import type { Texts } from '#l10n';

export const noteTexts: Partial<Texts> = {
  notesItemsTemplatesCount: (notes, items, templates) => `${notes} 张便签 · ${items} 条条目 · ${templates} 个模板`,
  groupsCount: (count) => `${count} 分组`,
  newNote: '新建',
  selectedCount: (count) => `已选 ${count}`,
};
