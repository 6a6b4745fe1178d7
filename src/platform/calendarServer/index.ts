export { findCalendarHome, findProtectedHome } from './findCalendarHome';
export { ServerCalendar } from './ServerCalendar';
