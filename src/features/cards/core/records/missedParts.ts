import { formatTime, type Time } from '#platform';
import { knowsAll, lastMicros, readTextWriters, type TextWriters } from './textWriters';
import { isJsonMap } from './valueCoding';

/** An item, or what another device sent of one. */
interface Item {
  readonly isCompleted?: unknown;
  readonly reminderAt?: unknown;
  readonly recurrenceRule?: unknown;
  readonly partTimes?: unknown;
  readonly textWriters?: unknown;
}

/** They stand among the devices that a deletion names, and are none. */
const [tick, reminder, moment] = ['.tick', '.reminder', '.moment'];

/**
 * What is known of an item that is deleted: its words, its reminder, and up to when that and its tick. An open one is deleted as
 * it is, whether or not others ticked and reopened it meanwhile.
 */
export function knownWhenDeleted(item: Item): TextWriters {
  const { words, times } = read(item);
  const known = { ...words, [reminder]: lastMicros(times, 'reminder'), [moment]: momentOf(item) };
  return item.isCompleted ? { ...known, [tick]: lastMicros(times, 'tick') } : known;
}

/**
 * Whether somebody wrote in the item, reopened it or set its reminder, and whoever deleted it did not know. An earlier version of
 * the app tells only whose words it knew.
 */
export function isMissed(item: Item, known: TextWriters): boolean {
  const { words, times } = read(item);
  const isLater = (part: string, name: string) => lastMicros(times, part) > (known[name] ?? Number.POSITIVE_INFINITY);
  const isReopened = !item.isCompleted && isLater('tick', tick);
  const isReminded = Boolean(item.reminderAt) && momentOf(item) !== known[moment] && isLater('reminder', reminder);
  return !knowsAll(known, words) || isReopened || isReminded;
}

/**
 * Tells reminders apart, in all time zones alike. One that was taken away and put back, as by undoing a tick, is the same. So is
 * one that repeats, whichever time comes next.
 */
function momentOf({ reminderAt, recurrenceRule }: Item): number {
  if (!reminderAt) return 0;
  if (isJsonMap(recurrenceRule) && recurrenceRule.repeat !== 'never') return 1;
  const text = isJsonMap(reminderAt) ? formatTime(reminderAt as unknown as Time) : String(reminderAt);
  return Date.parse(`${text.slice(0, 23)}Z`) || 0;
}

function read({ textWriters, partTimes }: Item): { readonly words: TextWriters; readonly times: TextWriters } {
  const { textWriters: words = {} } = readTextWriters(textWriters);
  const { textWriters: times = {} } = readTextWriters(partTimes);
  return { words, times };
}
