import { knowsAll, lastMicros, readTextWriters, type TextWriters } from './textWriters';

/** An item, or what another device sent of one. */
interface Item {
  readonly isCompleted?: unknown;
  readonly reminderAt?: unknown;
  readonly partTimes?: unknown;
  readonly textWriters?: unknown;
}

/** They stand among the devices that a deletion names, and are none. */
const [tick, reminder] = ['.tick', '.reminder'];

/**
 * What is known of an item that is deleted: its words, and up to when its reminder and its tick. An open one is deleted as it is,
 * whether or not others ticked and reopened it meanwhile.
 */
export function knownWhenDeleted(item: Item): TextWriters {
  const { words, times } = read(item);
  const known = { ...words, [reminder]: lastMicros(times, 'reminder') };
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
  return !knowsAll(known, words) || isReopened || (Boolean(item.reminderAt) && isLater('reminder', reminder));
}

function read({ textWriters, partTimes }: Item): { readonly words: TextWriters; readonly times: TextWriters } {
  const { textWriters: words = {} } = readTextWriters(textWriters);
  const { textWriters: times = {} } = readTextWriters(partTimes);
  return { words, times };
}
