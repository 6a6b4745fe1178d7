import { expect, test } from 'vitest';
import type { TestExchangeDevice } from '../testing/TestExchangeDevice';
import { edit, exchange, listId, openPhones, textsOf, tick } from '../testing/unheardPhones';

test('an entry that was moved to a note which somebody deletes for ever unheard stays in its old one till that is back', async () => {
  for (const [isMoveFirst, isInCheckpoint] of [
    [false, false],
    [true, false],
    [false, true],
  ]) {
    const { deleter, writer: mover, reader } = await openPhones(0);
    const phones = [deleter, mover, reader];
    const kitchen = deleter.store.createThread({ title: 'Kitchen' }).id;
    exchange(phones);
    mover.store.moveMessage(listId(mover), 'Tea', kitchen, {});
    const sent = mover.send();
    const move = isInCheckpoint ? mover.store.exchange.buildSnapshotOperations() : sent;
    deleter.store.deleteThreadsForEver([kitchen]);
    const deletion = deleter.send();
    for (const operations of isMoveFirst ? [move, deletion] : [deletion, move]) reader.receive(operations);
    deleter.receive(move);
    const kept = exchange([deleter, reader]); // The mover's phone may stay closed for long.
    for (const phone of [deleter, reader]) expect(textsOf(phone)).toContain('Tea');
    mover.receive([...deletion, ...kept]);
    exchange(phones);
    for (const phone of phones) expect(textsOf(phone)).toEqual(['Kitchen', 'Tea', 'List']);
  }
});

test.each([
  ['with its move', [0, 1], false],
  ['after its move', [0, 1], true],
  ['before its move', [1, 0], true],
])(
  'an entry stays away that was moved to a note which somebody deletes unheard, and erased there: heard %s',
  async (_, order, isAlone) => {
    for (const isKnownThere of [false, true]) {
      const { deleter, writer: mover, reader } = await openPhones(0);
      const phones = [deleter, mover, reader];
      const kitchen = deleter.store.createThread({ title: 'Kitchen' }).id;
      exchange(phones);
      deleter.store.deleteThreadsForEver([kitchen]);
      const deletion = deleter.send();
      reader.receive(deletion);
      mover.store.moveMessage(listId(mover), 'Tea', kitchen, {});
      const moved = mover.send();
      mover.store.deleteMessage(kitchen, 'Tea');
      const parts = [moved, mover.send()];
      const heard = isAlone ? order.map((place) => parts[place] ?? []) : [parts.flat()];
      for (const part of heard) {
        for (const phone of [deleter, reader]) phone.receive(part);
        if (isKnownThere) exchange([deleter, reader]);
      }
      exchange([deleter, reader]);
      for (const phone of [deleter, reader]) expect(textsOf(phone)).toEqual(['List']);
      mover.receive(deletion);
      exchange(phones);
      for (const phone of phones) {
        expect(textsOf(phone)).not.toContain('Tea');
        expect(phone.send()).toEqual([]);
      }
    }
  },
);

test.each<[string, (mover: TestExchangeDevice, kitchen: string) => void]>([
  ['deleted', ({ store }, kitchen) => store.deleteMessage(kitchen, 'Tea')],
  ['deleted with its new note', ({ store }, kitchen) => void store.deleteThreadsForEver([kitchen])],
  [
    'deleted with its old note and the new one',
    (mover, kitchen) => void mover.store.deleteThreadsForEver([listId(mover), kitchen]),
  ],
])('an entry that was moved and then %s stays away when somebody deletes that note, too, unheard', async (_, erase) => {
  for (const isMoveAlone of [false, true]) {
    const { deleter, writer: mover, reader } = await openPhones(3600);
    const phones = [deleter, mover, reader];
    const kitchen = deleter.store.createThread({ title: 'Kitchen' }).id;
    exchange(phones);
    deleter.store.changeThread(kitchen, { colorValue: 3 }); // So its deletion is the later one.
    deleter.store.changeThread(listId(deleter), { colorValue: 3 }); // This note stays in any case.
    deleter.store.deleteThreadsForEver([kitchen]);
    const deletion = deleter.send();
    mover.store.moveMessage(listId(mover), 'Tea', kitchen, {});
    const move = isMoveAlone ? mover.send() : [];
    erase(mover, kitchen);
    const rest = mover.send();
    reader.receive(deletion);
    for (const phone of [deleter, reader]) {
      phone.receive(move); // Until they hear the rest, the entry stays in its old note.
      phone.receive(rest);
    }
    exchange([deleter, reader]);
    for (const phone of [deleter, reader]) expect(textsOf(phone)).toEqual(['List']);
    mover.receive(deletion);
    exchange(phones);
    for (const phone of phones) expect(textsOf(phone)).toEqual(['List']);
  }
});

test('an entry goes from its old note, too, when somebody deletes its new one who has heard of the move', async () => {
  const { deleter, writer: mover, reader } = await openPhones(0);
  const phones = [deleter, mover, reader];
  const kitchen = deleter.store.createThread({ title: 'Kitchen' }).id;
  exchange(phones);
  mover.store.moveMessage(listId(mover), 'Tea', kitchen, {});
  const move = mover.send();
  deleter.store.deleteThreadsForEver([kitchen]);
  const deletion = deleter.send();
  deleter.receive(move); // There, the entry stays in its old note.
  reader.receive([...move, ...deletion]);
  expect(reader.store.loadMessages(kitchen)).toMatchObject([{ content: 'Tea' }]);
  reader.store.deleteThreadsForEver([kitchen]);
  const others = exchange([deleter, reader]);
  for (const phone of [deleter, reader]) expect(textsOf(phone)).toEqual(['List']);
  mover.receive([...deletion, ...others]);
  exchange(phones);
  for (const phone of phones) expect(textsOf(phone)).toEqual(['List']);
});

test('a note that was deleted for ever comes back with what somebody had written, unheard, in an entry moved there', async () => {
  for (const isWriterFirst of [true, false]) {
    const { deleter, writer, reader } = await openPhones(60);
    const phones = [deleter, writer, reader];
    const kitchen = deleter.store.createThread({ title: 'Kitchen' }).id;
    exchange(phones);
    edit(writer);
    const words = writer.send();
    tick(deleter); // This is the later change.
    deleter.store.moveMessage(listId(deleter), 'Tea', kitchen, {});
    const move = deleter.send();
    deleter.store.deleteThreadsForEver([kitchen]);
    const sent = [...move, ...deleter.send()]; // Its phone may stay closed for long.
    if (isWriterFirst) writer.receive(sent);
    reader.receive(words);
    reader.receive(sent);
    const others = exchange([writer, reader]);
    for (const phone of [writer, reader]) expect(textsOf(phone)).toEqual(['Kitchen', 'Green tea', 'List']);
    deleter.receive([...words, ...others]);
    exchange(phones);
    for (const phone of phones) expect(textsOf(phone)).toEqual(['Kitchen', 'Green tea', 'List']);
  }
});

test('an entry stays that was moved back, in a note that outlived its deletion, when its first move is heard again', async () => {
  const { deleter, writer: mover, reader: eraser } = await openPhones(0);
  const phones = [deleter, mover, eraser];
  const kitchen = mover.store.createThread({ title: 'Kitchen' }).id;
  exchange(phones);
  mover.store.moveMessage(listId(mover), 'Tea', kitchen, {});
  const move = exchange(phones);
  mover.store.moveMessage(kitchen, 'Tea', listId(mover), {});
  for (const { clock } of phones) clock.advance(60);
  eraser.store.deleteMessage(kitchen, 'Tea');
  deleter.store.changeThread(listId(deleter), { colorValue: 3 }); // So its deletion is the later one.
  deleter.store.deleteThreadsForEver([listId(deleter)]);
  exchange(phones);
  for (const phone of phones) phone.receive(move);
  exchange(phones);
  for (const phone of phones) expect(textsOf(phone)).toEqual(['Kitchen', 'List', 'Tea']);
});
