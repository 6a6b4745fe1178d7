import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('pt-BR');

export const reminderTexts: Partial<Texts> = {
  settingReminder: 'Definindo lembrete…',
  reminderPresetsRemindIn: (duration) => `Lembrar em ${duration}`,
  reminderCount: (count) => plural(count, { zero: '0 lembretes', one: '1 lembrete', other: `${count} lembretes` }),
  snoozeInTenMinutes: 'Em 10 minutos',
  overdueMinutes: (minutes) => `${minutes} min atrasado`,
  overdueHours: (hours) => `${hours} h atrasado`,
  overdueDays: (days) => `${days} d atrasado`,
};
