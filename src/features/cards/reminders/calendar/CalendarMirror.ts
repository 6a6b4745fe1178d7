import type { CardReminderSchedule } from '#features/cards/core';

export interface MirroredReminder {
  readonly key: string;
  /** When the event begins, in milliseconds since 1970. */
  readonly at: number;
  readonly title: string;
  readonly notes: string;
  readonly schedule: CardReminderSchedule | null;
}

/**
 * Keeps the events of reminders in the user's calendar. Nothing here rejects; `lastError` tells what went wrong. Whoever
 * calls it sees to it that one reminder has one call at a time, and tries again later what failed.
 */
export interface CalendarMirror {
  /** In the user's language; null after an action that went well. */
  readonly lastError: string | null;
  readonly isAvailable: boolean;
  /** No other app knows this calendar, so its alerts ring as notifications of this one. */
  readonly ringsHere: boolean;
  /** The calendar for new events, once it is known. When it changes, events may have to move. */
  readonly targetId: string | null;
  ensureAccess(): Promise<boolean>;
  /**
   * Writes the reminder's event, or moves the one that is there, and follows what the key's own lists say of single
   * occurrences: left out, or put off to another time. False when the calendar does not hold all of it.
   */
  scheduleReminder(reminder: MirroredReminder): Promise<boolean>;
  removeEvents(key: string): Promise<boolean>;
  /** Whether the calendar answers at all. What fails then concerns one reminder alone. */
  isInReach(): Promise<boolean>;
  /** Whether this went into the calendar exactly so. What the user did to the event there since does not count. */
  isWritten(reminder: MirroredReminder): boolean;
  /** The reminders that have events in the calendar. */
  writtenKeys(): readonly string[];
}
