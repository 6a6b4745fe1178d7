import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('pt');

export const reminderTexts: Partial<Texts> = {
  settingReminder: 'A definir lembrete…',
  reminderPresetsRemindIn: (duration) => `Lembrar dentro de ${duration}`,
  reminderCount: (count) => plural(count, { zero: '0 lembretes', one: '1 lembrete', other: `${count} lembretes` }),
  snoozeInTenMinutes: 'Em 10 minutos',
  overdueMinutes: (minutes) => `${minutes} min atrasado`,
  overdueHours: (hours) => `${hours} h atrasado`,
  overdueDays: (days) => `${days} d atrasado`,
};
