export interface CalendarDescription {
  readonly id: string;
  readonly name: string;
  readonly isReadOnly: boolean;
  /** New events go there; one at most. */
  readonly isDefault: boolean;
}

export interface CalendarEvent {
  /** Null for a new event. */
  readonly id: string | null;
  readonly title: string;
  readonly notes: string;
  /** In milliseconds since 1970; of an event that takes the whole day, local midnight. */
  readonly start: number;
  readonly end: number;
  readonly isAllDay: boolean;
  readonly recurrence: CalendarRecurrence | null;
  /** Null rings never. */
  readonly alertMinutesBefore: number | null;
  /** Stays with the event whatever the user does to it, and tells other devices from what it was made. */
  readonly signature: string;
}

export interface CalendarRecurrence {
  /** Months and years without the day of the first start have the event on the last day of that month. */
  readonly every: 'day' | 'week' | 'month' | 'year';
  readonly interval: number;
  /** The last moment at which it may still happen, in milliseconds since 1970. */
  readonly until: number | null;
  /** Starts of occurrences that are left out. */
  readonly skipped: readonly number[];
}

/** What a calendar tells of an event that it holds. */
export interface FoundCalendarEvent {
  readonly id: string;
  readonly start: number;
  readonly isAllDay: boolean;
  readonly hasAlert: boolean;
  /** Starts of occurrences that are left out. */
  readonly skipped: readonly number[];
}

/** An event that another device of the user has written, or moved from one calendar to another. */
export interface SharedCalendarEvent {
  readonly calendarId: string;
  readonly eventId: string;
  /** It was made from the same. */
  readonly isCurrent: boolean;
}

/** The user's calendars. Whatever goes wrong rejects with an error that can be shown. */
export interface DeviceCalendar {
  /** No other app sees these calendars or rings for them. */
  readonly isPrivate: boolean;
  /** The calendar for new events, as far as it is known already. */
  readonly targetId: string | null;
  hasPermission(): Promise<boolean>;
  askPermission(): Promise<boolean>;
  listCalendars(): Promise<readonly CalendarDescription[]>;
  /** Gives its id. */
  createCalendar(name: string, color: number): Promise<string>;
  /** Whether this is one of the calendars in use now, and not of a server that the user has left. */
  hasCalendar(calendarId: string): boolean;
  /** Those of these events that exist. */
  readEvents(calendarId: string, eventIds: readonly string[]): Promise<readonly FoundCalendarEvent[]>;
  /** Gives the event's id. `key` names what the event stands for, the same on every device of the user. */
  writeEvent(calendarId: string, event: CalendarEvent, key: string): Promise<string>;
  /** What another device of the user has written for the same. */
  findEvent(calendarId: string, key: string, signature: string): Promise<SharedCalendarEvent | null>;
  /** False when it was gone already. */
  deleteEvent(calendarId: string, eventId: string): Promise<boolean>;
}
