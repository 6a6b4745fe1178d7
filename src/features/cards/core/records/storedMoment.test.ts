import { afterEach, beforeEach, expect, test } from 'vitest';
import { parseTime, type Time } from '#platform';
import type { CardStore } from '../store/CardStore';
import { newCardMessage } from '../store/newCardMessage';
import { openTestCardStore } from '../testing/openTestCardStore';
import type { CardMessage } from './CardMessage';

const zoneBefore = process.env.TZ;
const travelTo = (zone: string | undefined) => {
  if (zone === undefined) delete process.env.TZ;
  else process.env.TZ = zone;
};
beforeEach(() => travelTo('Asia/Tokyo'));
afterEach(() => travelTo(zoneBefore));

const at = (text: string) => ({ ...(parseTime(text) as Time), isUtc: false });
const stretch = { anchorId: null, older: 9, newer: 0, hidesCompleted: false };
const conversation = (store: CardStore, id: string) =>
  store.loadConversation(id, stretch).messages.map((message) => message.content);

async function openTrip() {
  const { store, sql } = await openTestCardStore();
  const { id: threadId } = store.createThread({ title: 'Trip' });
  const say = (content: string, time: string, fields: Partial<CardMessage> = {}) =>
    store.sendMessage(newCardMessage({ id: content, threadId, content, ...fields }, at(time)));
  return { store, sql, threadId, say };
}

test('what is written after a flight to the west comes last', async () => {
  const { store, threadId, say } = await openTrip();
  say('Tokyo', '2024-03-05T23:30:00Z', { sortIndex: 1 }); // There it is the next morning.
  travelTo('Europe/Berlin');
  say('Berlin', '2024-03-06T01:00:00Z', { sortIndex: 1 });
  expect(conversation(store, threadId)).toEqual(['Tokyo', 'Berlin']);
  expect(store.loadMessages(threadId).map(({ id }) => id)).toEqual(['Tokyo', 'Berlin']);
  expect(store.loadThread(threadId)?.preview).toBe('Berlin');
  const search = { text: '', olderThanId: null, count: 9, hidesCompleted: false };
  expect(store.searchConversation(threadId, search).map(({ id }) => id)).toEqual(['Berlin', 'Tokyo']);
  // 00:30 and 02:00 in Berlin.
  expect(store.loadConversationDays(threadId, false).map((day) => day.firstMessageId)).toEqual(['Tokyo']);
});

test('the hour that comes twice in autumn keeps its order', async () => {
  travelTo('Europe/Berlin');
  const { store, threadId, say } = await openTrip();
  say('first', '2024-10-27T00:50:00Z');
  say('second', '2024-10-27T01:10:00Z');
  expect(conversation(store, threadId)).toEqual(['first', 'second']);
});

test('the moment travels beside the text, which stays as it was written', async () => {
  const { store, sql, threadId, say } = await openTrip();
  say('Tokyo', '2024-03-05T23:30:00Z');
  travelTo('Europe/Berlin');
  store.changeMessage(threadId, 'Tokyo', { content: 'Tokyo!' });
  expect(sql.first('SELECT created_at FROM cards_messages')).toEqual({ created_at: '2024-03-06T08:30:00.000' });

  const other = await openTestCardStore();
  const operations = store.exchange.listPendingOperations();
  other.store.exchange.applyIncomingOperations(operations);
  const moment = () => other.store.loadMessage(threadId, 'Tokyo')?.createdAt;
  expect(moment()).toEqual(at('2024-03-05T23:30:00Z'));

  // A device of an earlier version knows the text only.
  const answer = (createdAt: string, minutes: number) =>
    other.store.exchange.applyIncomingOperations(
      operations.flatMap((operation) => {
        if (operation.entityType !== 'message') return [];
        const payload = { ...operation.payload, createdAt, createdAtMicros: undefined };
        const updatedAtMicros = operation.updatedAtMicros + minutes * 60_000_000;
        return [{ ...operation, opId: `o${minutes}`, deviceId: 'old', updatedAtMicros, payload }];
      }),
    );
  answer('2024-03-06T08:30:00.000', 1);
  expect(moment()).toEqual(at('2024-03-05T23:30:00Z'));
  answer('2024-03-06T08:31:00.000', 2);
  expect(moment()).toEqual(at('2024-03-06T08:31:00'));
});

test('a new time for an item replaces text and moment', async () => {
  const { store, sql, threadId, say } = await openTrip();
  say('Tokyo', '2024-03-05T23:30:00Z');
  travelTo('Europe/Berlin');
  store.changeMessage(threadId, 'Tokyo', { createdAt: at('2024-03-04T12:00:00') });
  expect(sql.first('SELECT created_at FROM cards_messages')).toEqual({ created_at: '2024-03-04T12:00:00.000' });
  expect(store.loadMessage(threadId, 'Tokyo')?.createdAt).toEqual(at('2024-03-04T12:00:00'));
});

test('a todo ticked in Tokyo was done at that moment, on the tablet at home, too', async () => {
  const { store, threadId, say } = await openTrip();
  say('Milk', '2024-03-05T11:30:00Z', { type: 'todo' });
  store.changeMessage(threadId, 'Milk', { isCompleted: true, completedAt: at('2024-03-05T15:30:00Z') }); // 00:30 there.
  const tablet = await openTestCardStore();
  travelTo('Europe/Berlin');
  tablet.store.exchange.applyIncomingOperations(store.exchange.listPendingOperations());
  const [dayBegins, dayEnds] = ['2024-03-05T00:00:00', '2024-03-06T00:00:00'].map((text) => Date.parse(text));
  for (const device of [tablet.store, store]) {
    expect(device.loadMessage(threadId, 'Milk')?.completedAt).toEqual(at('2024-03-05T15:30:00Z'));
    expect(device.loadCompletedTodos(dayBegins ?? 0, dayEnds ?? 0)).toHaveLength(1);
  }
  expect(store.loadThread(threadId)?.updatedAt.micros).toBe(tablet.store.loadThread(threadId)?.updatedAt.micros);
});
