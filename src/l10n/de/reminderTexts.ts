import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('de');

export const reminderTexts: Partial<Texts> = {
  reminderPresetsRemindIn: (duration) => `Erinnerung in ${duration}`,
  reminderCount: (count) =>
    plural(count, { zero: '0 Erinnerungen', one: '1 Erinnerung', other: `${count} Erinnerungen` }),
  overdueMinutes: (minutes) => `${minutes} Min. überfällig`,
  overdueHours: (hours) => `${hours} Std. überfällig`,
  overdueDays: (days) => `${days} Tg. überfällig`,
};
