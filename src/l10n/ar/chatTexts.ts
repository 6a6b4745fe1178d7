import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('ar');

export const chatTexts: Partial<Texts> = {
  deleteMessagesConfirm: (count) =>
    plural(count, {
      zero: 'حذف 0 رسالة؟',
      one: 'حذف رسالة واحدة؟',
      two: 'حذف رسالتين؟',
      few: `حذف ${count} رسائل؟`,
      many: `حذف ${count} رسالة؟`,
      other: `حذف ${count} رسالة؟`,
    }),
};
