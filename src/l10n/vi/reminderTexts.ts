import type { Texts } from '#l10n';

export const reminderTexts: Partial<Texts> = {
  durationWeeksShort: (count) => `${count} tuần`,
  durationDaysShort: (count) => `ngày ${count}`,
  corvelinReminders: 'Lời nhắc Corvelin',
  overdueMinutes: (minutes) => `Quá hạn ${minutes} phút`,
  overdueHours: (hours) => `Quá hạn ${hours} giờ`,
  overdueDays: (days) => `Quá hạn ${days} ngày`,
};
