export type { CalendarMirror, MirroredReminder } from './CalendarMirror';
export { calendarErrorText } from './calendarErrorText';
export { DeviceCalendarMirror } from './DeviceCalendarMirror';
export { type CalendarServerAccount, UserCalendar } from './UserCalendar';
