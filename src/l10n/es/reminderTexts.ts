import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('es');

export const reminderTexts: Partial<Texts> = {
  reminderCount: (count) =>
    plural(count, { zero: '0 recordatorios', one: '1 recordatorio', other: `${count} recordatorios` }),
  overdueHours: (hours) => `Vence hace ${hours} h`,
  overdueDays: (days) => `Vence hace ${days} d`,
};
