import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('zh-Hant');

export const noteTexts: Partial<Texts> = {
  newNote: '新筆記',
  selectedCount: (count) => plural(count, { zero: '未選擇', one: '已選擇 1 個', other: `已選擇 ${count}` }),
};
