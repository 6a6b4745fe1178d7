import { expect, test } from 'vitest';
import { openMemorySql } from '#platform';
import type { CardsSyncOperation } from '../records/CardsSyncOperation';
import type { CardStore } from '../store/CardStore';
import { newCardMessage } from '../store/newCardMessage';
import { TestExchangeDevice } from '../testing/TestExchangeDevice';

async function openDevices(count: number): Promise<readonly TestExchangeDevice[]> {
  const databases = await Promise.all(Array.from({ length: count }, () => openMemorySql()));
  return databases.map((sql, number) => new TestExchangeDevice(sql, number));
}

function exchangeAll(devices: readonly TestExchangeDevice[]): void {
  for (let round = 0; round < 4; round++) {
    for (const from of devices) {
      const sent = from.send();
      for (const to of devices) if (to !== from) to.receive(sent);
    }
  }
}

type Change = (store: CardStore, cardId: string) => void;
const add: Change = (store, threadId) =>
  store.addMessage(newCardMessage({ threadId, content: 'Map' }, { micros: 1_709_700_000_000_000, isUtc: false }));

test.each<[string, Change, readonly string[]]>([
  ['renamed', (store, id) => store.changeThread(id, { title: 'Trip' }), ['Big tent', 'Stove']],
  ['written in', add, ['Big tent', 'Stove', 'Map']],
  ['tidied', (store, id) => store.deleteMessage(id, store.loadMessages(id)[1]?.id ?? ''), ['Big tent']],
])('a deleted card that was %s later comes back whole, in whatever order devices hear of it', async (_, act, items) => {
  for (let order = 0; order < 8; order++) {
    const devices = await openDevices(3);
    const [writer, deleter, changer] = devices as [TestExchangeDevice, TestExchangeDevice, TestExchangeDevice];
    deleter.store.createFilledThreads([{ title: 'List', items: [{ content: 'Tent' }, { content: 'Stove' }] }]);
    exchangeAll(devices);
    const [card] = writer.store.loadThreads();
    const [tent] = writer.store.loadMessages(card?.id ?? '');
    if (!card || !tent) throw new Error('The card did not arrive');

    // Nobody knows of the others' changes.
    writer.clock.advance(1000);
    writer.store.changeMessage(card.id, tent.id, { content: 'Big tent' });
    deleter.clock.advance(2000);
    deleter.store.deleteThreadsForEver([card.id]);
    changer.clock.advance(3000);
    act(changer.store, card.id);
    const sent: (readonly CardsSyncOperation[])[] = [writer, deleter, changer].map((device) => device.send());
    devices.forEach((device, number) => {
      const others = sent.filter((_, from) => from !== number);
      for (const operations of (order >> number) % 2 === 0 ? others : others.toReversed()) device.receive(operations);
    });
    exchangeAll(devices);

    expect(writer.store.loadMessages(card.id).map(({ content }) => content)).toEqual(items);
    for (const device of devices) expect(device.shared()).toEqual(writer.shared());
  }
});

test('a card out of an older backup stays as it is when its changes arrive again, in whatever order they came', async () => {
  for (const order of [
    [0, 1, 2],
    [0, 2, 1],
    [1, 0, 2],
    [1, 2, 0],
    [2, 0, 1],
    [2, 1, 0],
  ]) {
    const devices = await openDevices(2);
    const [user, reader] = devices as [TestExchangeDevice, TestExchangeDevice];
    const { store, clock } = user;
    const { id } = store.createThread({ title: 'Trip' });
    const cards = new Map(store.loadThreads().map((card) => [card, []]));
    const acts = [
      () => store.changeThread(id, { title: 'Trip to the sea' }),
      () => store.deleteThreadsForEver([id]),
      () => store.restore({ cards, templates: [], replaces: null }),
    ];
    const sent = acts.map((act) => {
      clock.advance(60);
      act();
      return user.send();
    });
    for (const place of order) reader.receive(sent[place] ?? []);
    exchangeAll(devices);
    const before = reader.shared();
    reader.receive(sent.flat());
    expect(reader.shared()).toEqual(before);
  }
});

test('a card that was deleted and came back out of an older backup lacks what that lacks, also where both are heard at once', async () => {
  const devices = await openDevices(2);
  const [user, reader] = devices as [TestExchangeDevice, TestExchangeDevice];
  const { id } = user.store.createThread({ title: 'Trip' });
  const cards = new Map(user.store.loadThreads().map((card) => [card, []]));
  add(user.store, id);
  exchangeAll(devices);
  user.store.deleteThreadsForEver([id]);
  const deletion = user.send();
  user.clock.advance(60);
  user.store.restore({ cards, templates: [], replaces: null });
  user.store.changeThread(id, { title: 'Trip to the sea' });
  reader.receive([...deletion, ...user.send()]);
  exchangeAll(devices);
  for (const { store } of devices) {
    expect(store.loadThread(id)?.title).toBe('Trip to the sea');
    expect(store.loadMessages(id)).toEqual([]);
  }
});

test('a card that an earlier version of the app deleted keeps its items for a change that is heard after that', async () => {
  const devices = await openDevices(2);
  const [writer, reader] = devices as [TestExchangeDevice, TestExchangeDevice];
  const { id } = writer.store.createThread({ title: 'Trip' });
  add(writer.store, id);
  exchangeAll(devices);
  const updatedAtMicros = writer.clock.nowMicros();
  const deleted = { action: 'delete', deviceId: 'old', updatedAtMicros, payload: {}, deferredAttempts: 0 } as const;
  const item = `${id}::${writer.store.loadMessages(id)[0]?.id}`;
  reader.store.exchange.applyIncomingOperations([
    { ...deleted, opId: '1', entityType: 'thread', entityId: id },
    { ...deleted, opId: '2', entityType: 'message', entityId: item }, // It tells of each.
  ]);
  expect(reader.send()).toEqual([]);
  writer.store.changeThread(id, { title: 'Journey' });
  reader.receive(writer.send());
  expect(reader.store.loadMessages(id)).toHaveLength(1);
});
