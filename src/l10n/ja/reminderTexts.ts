import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('ja');

export const reminderTexts: Partial<Texts> = {
  noteReminderDueWithTitle: (title) => `「${title}」の期限があることに注意してください`,
  reminderPresetsRemindIn: (duration) => `${duration} 後にリマインダー`,
  reminderCount: (count) =>
    plural(count, { zero: '0件のリマインダー', one: 'リマインダー1件', other: `${count} リマインダー` }),
};
