export { findCalendarHome } from './calendars';
export { ServerCalendar } from './ServerCalendar';
