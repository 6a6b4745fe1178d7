import { texts } from '#l10n';
import type { DeviceCalendar, Preferences } from '#platform';
import { calendarSignature } from './CalendarLink';
import { CalendarLinks } from './CalendarLinks';
import type { CalendarMirror, MirroredReminder } from './CalendarMirror';
import type { CalendarWriter } from './CalendarWriter';
import { calendarErrorText } from './calendarErrorText';
import { wantedEvents } from './calendarEvents';

/** Knows which events stand for which reminder; what writes them is fetched when it is first needed. */
export class DeviceCalendarMirror implements CalendarMirror {
  readonly isAvailable = true;
  lastError: string | null = null;
  private readonly links: CalendarLinks;

  constructor(
    private readonly calendar: DeviceCalendar,
    private readonly preferences: Preferences,
  ) {
    this.links = new CalendarLinks(preferences);
  }

  get ringsHere(): boolean {
    return this.calendar.isPrivate;
  }

  get targetId(): string | null {
    return this.calendar.targetId;
  }

  ensureAccess(): Promise<boolean> {
    return this.attempt((writer) => writer.ensureAccess());
  }

  async scheduleReminder(reminder: MirroredReminder): Promise<boolean> {
    const isDone = await this.attempt((writer) => writer.schedule(reminder));
    if (!isDone) this.links.forgetSignature(reminder.key);
    return isDone;
  }

  removeEvents(key: string): Promise<boolean> {
    return this.attempt((writer) => writer.remove(key));
  }

  isInReach(): Promise<boolean> {
    return this.calendar.listCalendars().then(
      () => true,
      () => false,
    );
  }

  isWritten(reminder: MirroredReminder): boolean {
    const { key } = reminder;
    const main = this.links.main(key);
    if (!main || !this.calendar.hasCalendar(main.calendarId)) return false;
    if (this.links.signature(key) !== calendarSignature(reminder)) return false;
    return wantedEvents(reminder, this.preferences).every(({ at }) => this.links.at(key, at) !== null);
  }

  writtenKeys(): readonly string[] {
    return this.links.keys();
  }

  private async attempt(work: (writer: CalendarWriter) => Promise<void>): Promise<boolean> {
    this.lastError = null;
    try {
      const { CalendarWriter } = await import('./CalendarWriter');
      await work(new CalendarWriter(this.calendar, this.preferences));
      return true;
    } catch (error) {
      this.lastError = calendarErrorText(error) || texts.value.calendarSyncFailedUnknownReason;
      return false;
    }
  }
}
