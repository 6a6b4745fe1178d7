import { ScheduleEntry } from './ScheduleEntry';

/** What a day asks of the user, as the list of a tab shows it. */
interface DayReminders {
  readonly allDay: readonly ScheduleEntry[];
  readonly timed: readonly ScheduleEntry[];
  /** Some are left out because their time has passed. */
  readonly isHidingTriggered: boolean;
}

export interface DayCounts {
  readonly open: number;
  readonly completed: number;
}

/** Of today some may be hidden; other days always show everything. */
export function listReminders(entries: readonly ScheduleEntry[], now: number, hidesTriggered: boolean): DayReminders {
  const open = entries.filter((entry) => isOpen(entry, now));
  const allDay = [...firstOfEach(open.filter(ScheduleEntry.isAllDay)).values()];
  const timed = open.filter((entry) => !ScheduleEntry.isAllDay(entry));
  const shown = hidesTriggered ? timed.filter(({ at }) => at >= now) : timed;
  return {
    allDay: allDay.sort(byKindAndTitle),
    timed: shown,
    isHidingTriggered: shown.length < timed.length,
  };
}

export function listCompleted(entries: readonly ScheduleEntry[]): readonly ScheduleEntry[] {
  return entries.filter(({ kind }) => kind === 'completedTodo');
}

export function countDay(entries: readonly ScheduleEntry[], now: number): DayCounts {
  const { allDay, timed } = listReminders(entries, now, false);
  return { open: allDay.length + timed.length, completed: listCompleted(entries).length };
}

/** A todo that was ticked early is done; what it reminded of before that stays in its day. */
function isOpen({ kind, reminder, at }: ScheduleEntry, now: number): boolean {
  return kind !== 'completedTodo' && !(reminder.item?.isCompleted && at >= now);
}

/** A calendar may bring the same day twice. */
function firstOfEach(entries: readonly ScheduleEntry[]): ReadonlyMap<string, ScheduleEntry> {
  const found = new Map<string, ScheduleEntry>();
  for (const entry of entries) {
    const key = `${entry.reminder.cardId}:${entry.reminder.item?.id ?? ''}`;
    if (!found.has(key)) found.set(key, entry);
  }
  return found;
}

function byKindAndTitle(a: ScheduleEntry, b: ScheduleEntry): number {
  const [isTodo, isOtherTodo] = [a.reminder.item !== null, b.reminder.item !== null];
  return Number(isTodo) - Number(isOtherTodo) || ScheduleEntry.title(a).localeCompare(ScheduleEntry.title(b));
}
