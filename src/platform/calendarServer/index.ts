export { findCalendarHome } from './calendars';
export { DavClient, type DavLogin } from './DavClient';
export { ServerCalendar } from './ServerCalendar';
