import type { Preferences } from '#platform';
import { CalendarLink } from './CalendarLink';

const prefixes = {
  links: 'cards_calendar_events_map_v2::',
  eventIds: 'cards_calendar_events_v1::',
  eventId: 'cards_calendar_event_v1::',
  calendarId: 'cards_calendar_id_v1::',
  signature: 'cards_calendar_sync_v1::',
} as const;

export type CalendarTarget = Omit<CalendarLink, 'occurrence'> & { readonly occurrence: number | null };

/** Which events stand for which reminder. The keys for a single event date from when there was only one. */
export class CalendarLinks {
  constructor(private readonly preferences: Preferences) {}

  keys(): readonly string[] {
    const found = [prefixes.links, prefixes.eventIds, prefixes.eventId].flatMap((prefix) =>
      [...this.preferences.entries(prefix).keys()].map((key) => key.slice(prefix.length)),
    );
    return [...new Set(found)];
  }

  /** Earliest first. */
  load(key: string): readonly CalendarLink[] {
    const texts = this.preferences.getTextList(prefixes.links + key) ?? [];
    return sorted(texts.map(CalendarLink.decode).filter((link) => link !== null));
  }

  at(key: string, occurrence: number): CalendarLink | null {
    return this.load(key).find((link) => link.occurrence === occurrence) ?? null;
  }

  /** The event of the reminder itself; the others stand for occurrences that were put off. */
  main(key: string): CalendarLink | null {
    const eventId = this.preferences.getText(prefixes.eventId + key);
    return this.load(key).find((link) => link.eventId === eventId) ?? null;
  }

  calendarId(key: string): string | null {
    return this.preferences.getText(prefixes.calendarId + key);
  }

  /** What the calendar holds of the reminder; null while anything is missing there. */
  signature(key: string): string | null {
    return this.preferences.getText(prefixes.signature + key);
  }

  forgetSignature(key: string): void {
    this.remove('signature', key);
  }

  /** One of the calendars in this folder that have events. */
  calendarIn(home: string): string | null {
    const ids = this.keys().map((key) => this.calendarId(key));
    return ids.find((id) => id?.startsWith(home)) ?? null;
  }

  /** What stands in any other calendar counts as not written, and has no signature. */
  leaveOthers(calendarId: string): void {
    for (const key of this.keys()) {
      const links = this.load(key);
      if (links.every((link) => link.calendarId === calendarId)) continue;
      const left = links.map((link) => (link.calendarId === calendarId ? link : { ...link, signature: null }));
      this.preferences.setTextList(prefixes.links + key, left.map(CalendarLink.encode));
      this.forgetSignature(key);
    }
  }

  /** `mainAt` names the event of the reminder itself; when there is none, it is the latest. */
  store(key: string, links: readonly CalendarLink[], mainAt: number): void {
    const all = sorted(links);
    const main = all.find(({ occurrence }) => occurrence === mainAt) ?? all.at(-1);
    if (!main) {
      this.forget(key);
      return;
    }
    this.preferences.setTextList(prefixes.links + key, all.map(CalendarLink.encode));
    const eventIds = new Set(all.map(({ eventId }) => eventId));
    this.preferences.setTextList(prefixes.eventIds + key, [...eventIds]);
    this.preferences.setText(prefixes.eventId + key, main.eventId);
    this.preferences.setText(prefixes.calendarId + key, main.calendarId);
    if (main.signature) this.preferences.setText(prefixes.signature + key, main.signature);
    else this.forgetSignature(key);
  }

  /** An event that could not be deleted goes with the others of its reminder. */
  addLeftOver(key: string, eventId: string): void {
    const ids = this.preferences.getTextList(prefixes.eventIds + key) ?? [];
    this.preferences.setTextList(prefixes.eventIds + key, [...ids, eventId]);
  }

  forget(key: string): void {
    for (const name of Object.keys(prefixes)) this.remove(name as keyof typeof prefixes, key);
  }

  /** All events that may exist, also those that only the older keys know; these have no occurrence. */
  targets(key: string): readonly CalendarTarget[] {
    const links = this.load(key);
    const calendarId = this.calendarId(key)?.trim();
    if (!calendarId) return links;
    const ids = this.preferences.getTextList(prefixes.eventIds + key) ?? [];
    const single = this.preferences.getText(prefixes.eventId + key) ?? '';
    const others = [...new Set([...ids, single].map((id) => id.trim()))].filter(
      (id) => id && !links.some((link) => link.calendarId === calendarId && link.eventId === id),
    );
    return [...links, ...others.map((eventId) => ({ occurrence: null, calendarId, eventId, signature: null }))];
  }

  /** After a removal that left some of the targets. */
  keep(key: string, targets: readonly CalendarTarget[]): void {
    const links = targets.filter((target) => target.occurrence !== null) as CalendarLink[];
    const last = targets.at(-1);
    this.forget(key);
    if (!last) return;
    if (links.length > 0) this.preferences.setTextList(prefixes.links + key, links.map(CalendarLink.encode));
    this.preferences.setTextList(
      prefixes.eventIds + key,
      targets.map(({ eventId }) => eventId),
    );
    this.preferences.setText(prefixes.eventId + key, last.eventId);
    this.preferences.setText(prefixes.calendarId + key, last.calendarId);
  }

  private remove(name: keyof typeof prefixes, key: string): void {
    if (this.preferences.has(prefixes[name] + key)) this.preferences.remove(prefixes[name] + key);
  }
}

/** Of two links for one occurrence the later one counts. */
function sorted(links: readonly CalendarLink[]): readonly CalendarLink[] {
  return [...new Map(links.map((link) => [link.occurrence, link])).values()].sort(
    (a, b) => a.occurrence - b.occurrence,
  );
}
