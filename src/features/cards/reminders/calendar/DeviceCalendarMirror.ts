import { texts } from '#l10n';
import type { DeviceCalendar, Preferences } from '#platform';
import { type CalendarLink, calendarSignature } from './CalendarLink';
import { CalendarLinks, type CalendarTarget } from './CalendarLinks';
import type { CalendarMirror, MirroredReminder } from './CalendarMirror';
import { calendarErrorText } from './calendarErrorText';
import { type WantedEvent, wantedEvents } from './calendarEvents';
import { VerifiedCalendar } from './VerifiedCalendar';

/** Remembers which events stand for which reminder, and writes only what is not there yet. */
export class DeviceCalendarMirror implements CalendarMirror {
  readonly isAvailable = true;
  lastError: string | null = null;
  private readonly verified: VerifiedCalendar;
  private readonly links: CalendarLinks;

  constructor(
    private readonly calendar: DeviceCalendar,
    private readonly preferences: Preferences,
  ) {
    this.verified = new VerifiedCalendar(calendar);
    this.links = new CalendarLinks(preferences);
  }

  get ringsHere(): boolean {
    return this.calendar.isPrivate;
  }

  ensureAccess(): Promise<boolean> {
    return this.attempt(() => this.verified.ensureAccess());
  }

  async scheduleReminder(reminder: MirroredReminder): Promise<boolean> {
    const { key, at } = reminder;
    const isDone = await this.attempt(async () => {
      const wanted = wantedEvents(reminder, this.preferences);
      const main = this.links.main(key) ?? this.linkAt(key, at);
      for (const link of this.links.load(key)) {
        const isWanted = link.occurrence !== at && wanted.some((each) => each.at === link.occurrence);
        // Events that have passed stay in the calendar as long as the reminder does.
        if (link.occurrence === main?.occurrence || isWanted || link.occurrence < Date.now()) continue;
        await this.verified.delete(link.calendarId, link.eventId);
        this.replaceLink(key, link, null, main?.occurrence ?? at);
      }
      for (const each of wanted) await this.bring(key, each, each.at === at ? main : this.linkAt(key, each.at), at);
    });
    if (!isDone) this.links.forgetSignature(key);
    return isDone;
  }

  removeEvents(key: string): Promise<boolean> {
    return this.attempt(async () => {
      const targets = this.links.targets(key).filter(({ calendarId }) => this.calendar.hasCalendar(calendarId));
      if (targets.length > 0 && !(await this.calendar.hasPermission()))
        throw new Error(texts.value.calendarPermissionNotGrantedCannotDeleteEvent);
      const left: CalendarTarget[] = [];
      let failure: unknown = null;
      for (const target of targets) {
        await this.verified.delete(target.calendarId, target.eventId).catch((error) => {
          failure ??= error;
          left.push(target);
        });
      }
      this.links.keep(key, left);
      if (failure) throw failure;
    });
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
    return wantedEvents(reminder, this.preferences).every(({ at }) => this.linkAt(key, at) !== null);
  }

  writtenKeys(): readonly string[] {
    return this.links.keys();
  }

  private linkAt(key: string, at: number): CalendarLink | null {
    return this.links.load(key).find(({ occurrence }) => occurrence === at) ?? null;
  }

  /** Sees to it that the calendar holds the event; `existing` is the one that it takes the place of. */
  private async bring(key: string, wanted: WantedEvent, existing: CalendarLink | null, mainAt: number): Promise<void> {
    const { name, at } = wanted;
    const { signature } = wanted.event;
    const known = existing && this.calendar.hasCalendar(existing.calendarId) ? existing : null;
    const event = { ...wanted.event, id: known?.eventId ?? null };
    if (known?.signature === signature && (await this.verified.holds(known.calendarId, event))) {
      this.replaceLink(key, known, known, mainAt);
      return;
    }
    await this.verified.ensureAccess();
    const calendarId = await this.verified.findWritable(known?.calendarId ?? this.links.calendarId(key));
    // What the user has done to another device's event since stays so.
    const found = known ? null : await this.calendar.findEvent(calendarId, name, signature);
    const eventId = found ?? (await this.verified.write(calendarId, event, name));
    const isReplaced = known !== null && (known.eventId !== eventId || known.calendarId !== calendarId);
    this.replaceLink(key, existing, { occurrence: at, calendarId, eventId, signature }, mainAt);
    if (!isReplaced) return;
    const isGone = await this.verified.delete(known.calendarId, known.eventId).then(
      () => true,
      () => false,
    );
    if (!isGone) this.links.addLeftOver(key, known.eventId);
  }

  private replaceLink(key: string, old: CalendarLink | null, link: CalendarLink | null, mainAt: number): void {
    const rest = this.links.load(key).filter(({ occurrence }) => occurrence !== old?.occurrence);
    this.links.store(key, link ? [...rest, link] : rest, mainAt);
  }

  private async attempt(work: () => Promise<void>): Promise<boolean> {
    this.lastError = null;
    try {
      await work();
      return true;
    } catch (error) {
      this.lastError = calendarErrorText(error) || texts.value.calendarSyncFailedUnknownReason;
      return false;
    }
  }
}
