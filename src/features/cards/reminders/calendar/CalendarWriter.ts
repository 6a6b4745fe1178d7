import { allTexts } from '#l10n/later';
import type { CalendarDescription, DeviceCalendar, Preferences, SharedCalendarEvent } from '#platform';
import type { CalendarLink } from './CalendarLink';
import { CalendarLinks, type CalendarTarget } from './CalendarLinks';
import type { MirroredReminder } from './CalendarMirror';
import { type WantedEvent, wantedEvents } from './calendarEvents';
import { VerifiedCalendar } from './VerifiedCalendar';

/** Writes only what is not in the calendar yet. Whatever goes wrong rejects. */
export class CalendarWriter {
  private readonly verified: VerifiedCalendar;
  private readonly links: CalendarLinks;

  constructor(
    private readonly calendar: DeviceCalendar,
    private readonly preferences: Preferences,
  ) {
    this.verified = new VerifiedCalendar(calendar);
    this.links = new CalendarLinks(preferences);
  }

  ensureAccess(): Promise<void> {
    return this.verified.ensureAccess();
  }

  async schedule(reminder: MirroredReminder): Promise<void> {
    const { key, at } = reminder;
    const wanted = wantedEvents(reminder, this.preferences);
    const main = this.links.main(key) ?? this.links.at(key, at);
    for (const link of this.links.load(key)) {
      const isWanted = link.occurrence !== at && wanted.some((each) => each.at === link.occurrence);
      // Events that have passed stay in the calendar as long as the reminder does.
      if (link.occurrence === main?.occurrence || isWanted || link.occurrence < Date.now()) continue;
      await this.delete(link);
      this.replaceLink(key, link, null, main?.occurrence ?? at);
    }
    for (const each of wanted) await this.bring(key, each, each.at === at ? main : this.links.at(key, each.at), at);
  }

  async remove(key: string): Promise<void> {
    const targets = this.links.targets(key);
    if (targets.length > 0 && !(await this.calendar.hasPermission()))
      throw new Error(allTexts.value.calendarPermissionNotGrantedCannotDeleteEvent);
    const left: CalendarTarget[] = [];
    let failure: unknown = null;
    for (const target of targets) {
      await this.delete(target).catch((error) => {
        failure ??= error;
        left.push(target);
      });
    }
    this.links.keep(key, left);
    if (failure) throw failure;
  }

  /** Sees to it that the calendar holds the event; `existing` is the one that it takes the place of. */
  private async bring(key: string, wanted: WantedEvent, existing: CalendarLink | null, mainAt: number): Promise<void> {
    const { at, event } = wanted;
    const { signature } = event;
    const known = existing && this.calendar.hasCalendar(existing.calendarId) ? existing : null;
    const isSame = known?.signature === signature;
    if (isSame && (await this.verified.holds(known.calendarId, { ...event, id: known.eventId }))) {
      this.replaceLink(key, known, known, mainAt);
      return;
    }
    await this.verified.ensureAccess();
    const calendars = await this.verified.listWritable();
    const found = await this.find(calendars, known, wanted);
    const isMoving = existing?.signature === null; // The user has chosen another calendar.
    const keep = (place: Pick<CalendarLink, 'calendarId' | 'eventId'>) =>
      this.replaceLink(key, existing, { ...place, occurrence: at, signature }, mainAt);
    if (found?.isCurrent && !isMoving) return keep(found); // What the user has done to it since stays so.
    const calendarId = await this.verified.findTarget(calendars);
    const eventId = await this.write(calendarId, wanted, found);
    keep({ calendarId, eventId });
    if (found?.calendarId !== calendarId || found.eventId === eventId) return;
    await this.verified.delete(calendarId, found.eventId).catch(() => this.links.addLeftOver(key, found.eventId));
  }

  /** Gives the event's id. Fails as long as the event also stands in the calendar where it was found. */
  private async write(
    calendarId: string,
    { name, event }: WantedEvent,
    found: SharedCalendarEvent | null,
  ): Promise<string> {
    if (found?.calendarId === calendarId) return this.verified.write(calendarId, { ...event, id: found.eventId }, name);
    const eventId = await this.verified.write(calendarId, event, name);
    if (found) await this.verified.delete(found.calendarId, found.eventId);
    return eventId;
  }

  /** Another device may have put the event into another calendar. */
  private async find(
    calendars: readonly CalendarDescription[],
    known: CalendarLink | null,
    { name, event }: WantedEvent,
  ): Promise<SharedCalendarEvent | null> {
    if (known && (await this.verified.has(known.calendarId, known.eventId))) return { ...known, isCurrent: false };
    const found = await Promise.all(calendars.map(({ id }) => this.calendar.findEvent(id, name, event.signature)));
    return found.find((each) => each?.isCurrent) ?? found.find((each) => each !== null) ?? null;
  }

  private async delete({ calendarId, eventId }: CalendarTarget): Promise<void> {
    if (this.calendar.hasCalendar(calendarId) && (await this.verified.delete(calendarId, eventId))) return;
    // Another device may have moved it.
    for (const { id } of await this.verified.listWritable()) {
      if (await this.verified.has(id, eventId)) await this.verified.delete(id, eventId);
    }
  }

  private replaceLink(key: string, old: CalendarLink | null, link: CalendarLink | null, mainAt: number): void {
    const rest = this.links.load(key).filter(({ occurrence }) => occurrence !== old?.occurrence);
    this.links.store(key, link ? [...rest, link] : rest, mainAt);
  }
}
