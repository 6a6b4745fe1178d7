import type { Texts } from '#l10n';

export const reminderTexts: Partial<Texts> = {
  scheduleSettings: '安排設定',
  corvelinReminders: 'Corvelin 提醒',
  clearAllRemindersQuestion: '清除所有提醒嗎？',
  calendarSyncOptions: '以下選項僅對日曆同步生效',
  reminderPresetsRemindIn: (duration) => `${duration} 後提醒`,
  reminderPresetsDone: '確定',
  reminderTabTitle: '提醒事項',
  overdueMinutes: (minutes) => `已過${minutes}分鐘`,
  overdueHours: (hours) => `已過${hours}小時`,
  overdueDays: (days) => `已過${days}天`,
};
