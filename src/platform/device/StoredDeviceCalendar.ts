import type { Preferences } from '../database/Preferences';
import type { CalendarDescription, CalendarEvent, DeviceCalendar, FoundCalendarEvent } from './DeviceCalendar';

const calendarPrefix = 'device_calendar_v1::';
/** An event's calendar and its own id follow. */
export const deviceCalendarEventPrefix = 'device_calendar_event_v1::';

/** A calendar that only this app knows, kept among its settings: browsers have none to offer. */
export class StoredDeviceCalendar implements DeviceCalendar {
  readonly isPrivate = true;
  readonly targetId = null;

  constructor(private readonly preferences: Preferences) {}

  async hasPermission(): Promise<boolean> {
    return true;
  }

  async askPermission(): Promise<boolean> {
    return true;
  }

  async listCalendars(): Promise<readonly CalendarDescription[]> {
    const names = [...this.preferences.entries(calendarPrefix)];
    return names.map(([key, { value }]) => ({
      id: key.slice(calendarPrefix.length),
      name: String(value),
      isReadOnly: false,
      isDefault: true,
    }));
  }

  async createCalendar(name: string): Promise<string> {
    const id = name.toLowerCase();
    this.preferences.setText(calendarPrefix + id, name);
    return id;
  }

  hasCalendar(calendarId: string): boolean {
    return this.preferences.has(calendarPrefix + calendarId);
  }

  async readEvents(calendarId: string, eventIds: readonly string[]): Promise<readonly FoundCalendarEvent[]> {
    return eventIds.flatMap((id) => {
      const text = this.preferences.getText(eventKey(calendarId, id));
      if (text === null) return [];
      const { start, isAllDay, alertMinutesBefore, recurrence }: CalendarEvent = JSON.parse(text);
      return [{ id, start, isAllDay, hasAlert: alertMinutesBefore !== null, skipped: recurrence?.skipped ?? [] }];
    });
  }

  async writeEvent(calendarId: string, event: CalendarEvent, key: string): Promise<string> {
    if (!this.hasCalendar(calendarId)) throw new Error(`There is no calendar "${calendarId}"`);
    this.preferences.setText(eventKey(calendarId, key), JSON.stringify({ ...event, id: key }));
    return key;
  }

  async findEvent(): Promise<null> {
    return null; // No other device writes here.
  }

  async deleteEvent(calendarId: string, eventId: string): Promise<boolean> {
    const key = eventKey(calendarId, eventId);
    const isThere = this.preferences.has(key);
    if (isThere) this.preferences.remove(key);
    return isThere;
  }
}

function eventKey(calendarId: string, eventId: string): string {
  return `${deviceCalendarEventPrefix}${calendarId}::${eventId}`;
}
