import type { CardsSyncOperation } from '../records/CardsSyncOperation';
import { itemOfKey } from '../records/messageEntity';
import { lastMicros, readTextWriters } from '../records/textWriters';
import type { JsonMap } from '../records/valueCoding';
import type { TestExchangeDevice } from './TestExchangeDevice';

/** A field of each part that stays as it was set last. The groups of items are their card's own. */
const fields = {
  thread: { pin: 'isPinned', archive: 'isArchived', background: 'colorValue', reminder: 'reminderToCalendar' },
  message: { tick: 'isCompleted', priority: 'priority', reminder: 'reminderToCalendar' },
};

/** Gives what is otherwise in the end than somebody set it last, in cards and items that nobody ever deleted. */
export function findLostSettings(
  sent: readonly CardsSyncOperation[],
  devices: readonly TestExchangeDevice[],
): readonly string[] {
  const deletedIds = new Set(devices.flatMap((device) => [...device.deletedIds]));
  const { cards = [] } = devices[0]?.shared() ?? {};
  const records = new Map<unknown, JsonMap>([...cards, ...cards.flatMap(({ items }) => items)].map((r) => [r.id, r]));
  const latest = new Map<string, { readonly micros: number; readonly isKept: boolean }>();
  for (const { entityType, entityId, payload } of sent) {
    if (entityType !== 'thread' && entityType !== 'message') continue;
    if ([entityId, itemOfKey(entityId).threadId].some((id) => id && deletedIds.has(id))) records.delete(payload.id);
    const { textWriters: times = {} } = readTextWriters(payload.partTimes);
    for (const [part, field] of Object.entries(fields[entityType])) {
      const [key, micros] = [`${part} of ${entityType} ${payload.id}`, lastMicros(times, part)];
      const before = latest.get(key);
      const isSame = records.get(payload.id)?.[field] === payload[field];
      if (micros > (before?.micros ?? 0)) latest.set(key, { micros, isKept: isSame });
      else if (isSame && micros === before?.micros) latest.set(key, { micros, isKept: true });
    }
  }
  const isHere = (key: string) => records.has(key.split(' ').at(-1));
  return [...latest].filter(([key, { isKept }]) => !isKept && isHere(key)).map(([key]) => key);
}
