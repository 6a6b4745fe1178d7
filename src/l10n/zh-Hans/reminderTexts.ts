import type { Texts } from '#l10n';

export const reminderTexts: Partial<Texts> = {
  scheduleSettings: '安排设置',
  calendarEventsStillRemain: (count) => `删除后校验失败：仍有 ${count} 条日历事件未删除。`,
  corvelinReminders: 'Corvelin科维提醒',
  clearAllRemindersQuestion: '清空全部提醒？',
  calendarSyncOptions: '以下选项仅对日历同步生效',
  reminderPresetsRemindIn: (duration) => `${duration} 后提醒`,
  reminderPresetsDone: '确定',
  reminderTabTitle: '提醒事項',
  reminderCount: (count) => `共 ${count} 条提醒`,
  snoozeOriginalTime: '原提醒时间',
  overdueMinutes: (minutes) => `已过${minutes}分钟`,
  overdueHours: (hours) => `已过${hours}小时`,
  overdueDays: (days) => `已过${days}天`,
  reminderClearConfirm: (subject, detail) => `确定要取消「${subject}」（${detail}）的提醒吗？`,
};
