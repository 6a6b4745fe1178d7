import type { CalendarMirror } from './CalendarMirror';

/** Stands in where there is no calendar to write to. */
export const unavailableCalendar: CalendarMirror = {
  lastError: null,
  isAvailable: false,
  ringsHere: false,
  ensureAccess: async () => false,
  scheduleReminder: async () => false,
  removeEvents: async () => true,
  removeOccurrence: async () => true,
  moveOccurrence: async () => false,
  isWritten: () => true,
  writtenKeys: () => [],
  occurrencesBetween: () => [],
};
