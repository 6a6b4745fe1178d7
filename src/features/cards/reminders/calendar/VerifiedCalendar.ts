import { allTexts } from '#l10n/later';
import type { CalendarDescription, CalendarEvent, DeviceCalendar, FoundCalendarEvent } from '#platform';
import { calendarErrorText } from './calendarErrorText';
import { ownCalendarName } from './ownCalendarName';

const calendarColor = 0xff4a90d9;
/** Some calendars tell of a change only after a while. */
const pausesAfterWriting = [0, 120, 300, 700];
const pausesWhileDeleting = [0, 120, 280];

/** Believes a calendar only what it can read back. Everything fails with an error in the user's language. */
export class VerifiedCalendar {
  constructor(private readonly calendar: DeviceCalendar) {}

  async ensureAccess(): Promise<void> {
    if ((await this.calendar.hasPermission()) || (await this.calendar.askPermission())) return;
    throw new Error(allTexts.value.calendarPermissionNotGranted);
  }

  async listWritable(): Promise<readonly CalendarDescription[]> {
    return (await this.calendar.listCalendars()).filter(({ isReadOnly }) => !isReadOnly);
  }

  /** Makes a calendar when there is none. */
  async findTarget(calendars: readonly CalendarDescription[]): Promise<string> {
    const found = calendars.find(({ isDefault }) => isDefault) ?? calendars[0];
    const id = found?.id ?? (await this.calendar.createCalendar(ownCalendarName, calendarColor));
    if (!id) throw new Error(allTexts.value.noWritableCalendar);
    return id;
  }

  /** Gives the event's id. An existing event that does not take the change is replaced by a new one. */
  async write(calendarId: string, event: CalendarEvent, key: string): Promise<string> {
    const t = allTexts.value;
    try {
      return await this.writeOnce(calendarId, event, key);
    } catch (first) {
      if (event.id === null) throw first;
      try {
        return await this.writeOnce(calendarId, { ...event, id: null }, key);
      } catch (second) {
        const reasons = [first, second].map((error) => calendarErrorText(error) || t.calendarSyncFailedUnknownReason);
        throw new Error(
          `${t.updateExistingEventFailed(reasons[0] ?? '')}\n${t.retryAsNewEventFailed(reasons[1] ?? '')}`,
        );
      }
    }
  }

  /** Whether it still stands there as it was written. */
  async holds(calendarId: string, event: CalendarEvent): Promise<boolean> {
    const found = await this.read(calendarId, event.id ?? '');
    return found.some((each) => isSameSecond(each.start, event.start) && isLike(each, event));
  }

  async has(calendarId: string, eventId: string): Promise<boolean> {
    return (await this.read(calendarId, eventId)).length > 0;
  }

  /** False when it was gone already. */
  async delete(calendarId: string, eventId: string): Promise<boolean> {
    let failure: Error | null = null;
    let wasThere = false;
    for (const pause of pausesWhileDeleting) {
      await wait(pause);
      try {
        wasThere = (await this.calendar.deleteEvent(calendarId, eventId)) || wasThere;
      } catch (error) {
        failure = new Error(allTexts.value.deleteCalendarEventFailed(calendarErrorText(error)));
      }
      const found = await this.calendar.readEvents(calendarId, [eventId]).catch(() => {
        throw failure ?? new Error(allTexts.value.deletionCheckUnconfirmed);
      });
      if (found.length === 0) return wasThere;
    }
    throw failure ?? new Error(allTexts.value.deletionCheckEventStillExists);
  }

  private async writeOnce(calendarId: string, event: CalendarEvent, key: string): Promise<string> {
    const id = await this.calendar.writeEvent(calendarId, event, key);
    if (!id) throw new Error(allTexts.value.calendarSyncEmptyResult);
    for (const pause of pausesAfterWriting) {
      await wait(pause);
      const found = await this.read(calendarId, id).catch(() => []);
      if (found.some((each) => isLike(each, event))) return id;
    }
    throw new Error(allTexts.value.calendarEventNotReadBack);
  }

  private async read(calendarId: string, eventId: string): Promise<readonly FoundCalendarEvent[]> {
    try {
      return (await this.calendar.readEvents(calendarId, [eventId])).filter(({ id }) => id === eventId);
    } catch (error) {
      throw new Error(allTexts.value.failedToReadCalendarEvent(calendarErrorText(error)));
    }
  }
}

function isLike(found: FoundCalendarEvent, { isAllDay, alertMinutesBefore, recurrence }: CalendarEvent): boolean {
  const skipped = new Set(recurrence?.skipped);
  return (
    found.isAllDay === isAllDay &&
    (found.hasAlert || alertMinutesBefore === null) &&
    found.skipped.length === skipped.size &&
    found.skipped.every((at) => [...skipped].some((wanted) => isSameSecond(at, wanted)))
  );
}

/** Calendars know nothing smaller. */
function isSameSecond(a: number, b: number): boolean {
  return Math.floor(a / 1000) === Math.floor(b / 1000);
}

function wait(millis: number): Promise<void> {
  return millis ? new Promise((resolve) => setTimeout(resolve, millis)) : Promise.resolve();
}
