import type { CardReminderSchedule } from '#features/cards/core';

export interface MirroredReminder {
  readonly key: string;
  /** When the event begins, in milliseconds since 1970. */
  readonly at: number;
  readonly title: string;
  readonly notes: string;
  readonly schedule: CardReminderSchedule | null;
}

/** Keeps the events of reminders in the user's calendar. Nothing here rejects; `lastError` tells what went wrong. */
export interface CalendarMirror {
  /** In the user's language; null after an action that went well. */
  readonly lastError: string | null;
  ensureAccess(): Promise<boolean>;
  /** Writes the reminder's event, or moves the one that is there. False when the calendar does not hold it. */
  scheduleReminder(reminder: MirroredReminder): Promise<boolean>;
  removeEvents(key: string): Promise<boolean>;
  removeOccurrence(key: string, at: number): Promise<boolean>;
  /** The occurrence of a repeating reminder that was put off rings at its new time only. */
  skipOccurrence(key: string, at: number): Promise<boolean>;
  /** Starts of a reminder's events in this stretch of time, read from this device and never from a network. */
  occurrencesBetween(key: string, from: number, to: number): readonly number[];
}
