export type { WantedCalendar } from './calendars';
export { findCalendarHome, findProtectedHome } from './findCalendarHome';
export { ServerCalendar } from './ServerCalendar';
