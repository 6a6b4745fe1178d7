export type { CalendarMirror, MirroredReminder } from './CalendarMirror';
export { CardReminderActions } from './CardReminderActions';
export { CardReminderService } from './CardReminderService';
export type { CardReminders } from './CardReminders';
export type { CardReminderUpdateResult } from './CardReminderUpdateResult';
export type { ReminderSheetResult } from './ReminderSheetResult';
export { ReminderStore } from './ReminderStore';
export { type ReminderTarget, reminderKeyOf } from './ReminderTarget';
export { unavailableCalendar } from './unavailableCalendar';
