import type { Texts } from '#l10n';

export const reminderTexts: Partial<Texts> = {
  overdueMinutes: (minutes) => `Lewat ${minutes} mnt`,
  overdueHours: (hours) => `Lewat ${hours} jam`,
  overdueDays: (days) => `Lewat ${days} hari`,
};
