import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('fr');

export const reminderTexts: Partial<Texts> = {
  reminderCount: (count) => plural(count, { zero: '0 rappel', one: '1 rappel', other: `${count} rappels` }),
  overdueMinutes: (minutes) => `En retard de ${minutes} min`,
  overdueHours: (hours) => `En retard de ${hours} h`,
  overdueDays: (days) => `En retard de ${days} j`,
};
