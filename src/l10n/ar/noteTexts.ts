import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('ar');

export const noteTexts: Partial<Texts> = {
  selectedCount: (count) =>
    plural(count, { zero: 'لم يتم تحديد أي شيء', one: 'تم تحديد 1', other: `${count} تم التحديد` }),
};
