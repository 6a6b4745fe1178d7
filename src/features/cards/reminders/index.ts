export type { CalendarMirror, MirroredReminder } from './CalendarMirror';
export type { CardReminders } from './CardReminders';
export type { CardReminderUpdateResult } from './CardReminderUpdateResult';
export type { ReminderSheetResult } from './ReminderSheetResult';
export { messageReminderKey, type ReminderTarget, reminderKeyOf, threadReminderKey } from './ReminderTarget';
