import { expect, test } from 'vitest';
import { openMemorySql } from '#platform';
import { CardReminderSchedule } from '../records/CardReminderSchedule';
import { TestExchangeDevice } from '../testing/TestExchangeDevice';
import { exchange, listId, openPhones } from '../testing/unheardPhones';

type Phone = TestExchangeDevice;
type Patch = Parameters<Phone['store']['changeMessage']>[2];

const change = (phone: Phone, ...patches: readonly Patch[]) => {
  for (const patch of patches) {
    phone.clock.advance(1);
    phone.store.changeMessage(listId(phone), 'Tea', patch);
  }
};
const erase = (phone: Phone) => {
  phone.clock.advance(60);
  phone.store.deleteMessage(listId(phone), 'Tea');
};
const expectTea = (phones: readonly Phone[], expected: readonly Patch[]) => {
  for (const phone of phones) {
    expect(phone.store.loadMessages(listId(phone))).toMatchObject(expected);
    expect(phone.shared()).toEqual(phones[0]?.shared());
    expect(phone.send()).toEqual([]);
  }
};

const done: Patch = { type: 'todo', isCompleted: true };
const open: Patch = { isCompleted: false };
const at = (micros: number): Patch => ({ reminderAt: { micros, isUtc: false } });
const [today, tomorrow, none] = [at(1_800_000_000_000_000), at(1_800_086_400_000_000), { reminderAt: null }];
const daily: Patch = { recurrenceRule: CardReminderSchedule.fromJson({ repeat: 'daily' }) };

test.each<[string, Patch, readonly Patch[], Patch | null]>([
  ['lives on that was reopened', done, [open], open],
  ['lives on that was reopened as an idea', done, [{ type: 'idea', isCompleted: false }], open],
  ['lives on that got a reminder', done, [today], { ...done, ...today }],
  ['lives on that got a reminder for another day', today, [tomorrow], tomorrow],
  ['stays away that was ticked', { type: 'todo' }, [done], null],
  ['stays away that was reopened for a moment', done, [open, done], null],
  ['stays away that was as open as before', { type: 'todo' }, [done, open], null],
  ['stays away that had a reminder for a moment', done, [today, none], null],
  ['stays away whose reminder was cleared', today, [none], null],
  [
    'stays away whose tick was undone',
    today,
    [
      { ...done, ...none },
      { ...open, ...today },
    ],
    null,
  ],
  ['stays away whose reminder was changed and put back', today, [tomorrow, today], null],
  ['stays away whose next reminder was left out', { ...today, ...daily }, [tomorrow], null],
  ['lives on whose reminder repeats now', today, [daily], { ...today, ...daily }],
  [
    'stays away that was prioritised, grouped and sorted',
    done,
    [{ priority: 'high' }, { groupId: 'g' }, { sortIndex: 7 }],
    null,
  ],
])('a deleted entry %s, unheard', async (_, before, unheard, expected) => {
  // What was changed after the deletion wins over it, whatever it was.
  for (const aheadSeconds of expected ? [-3600, 0, 3600] : [0, 3600]) {
    for (const isDeletionFirst of [true, false]) {
      const { deleter, writer, reader } = await openPhones(aheadSeconds);
      change(writer, before);
      exchange([deleter, writer, reader]);
      change(writer, ...unheard);
      erase(deleter);
      const [changes, deletion] = [writer.send(), deleter.send()];
      for (const sent of isDeletionFirst ? [deletion, changes] : [changes, deletion]) reader.receive(sent);
      const fresh = new TestExchangeDevice(await openMemorySql(), 3);
      fresh.receive(reader.store.exchange.buildSnapshotOperations());
      deleter.receive(changes);
      writer.receive(deletion);
      const phones = [deleter, writer, reader, fresh];
      exchange(phones);
      expectTea(phones, expected ? [expected] : []);

      if (expected) erase(deleter); // It has heard of all: that counts.
      exchange(phones);
      expectTea(phones, []);
    }
  }
});

test.each([
  ['reopened', open],
  ['given a reminder', today],
])(
  'an entry that was %s lives on when somebody moved it, unheard, to a note and deleted that for ever',
  async (_, unheard) => {
    const { deleter, writer, reader } = await openPhones(0);
    const phones = [deleter, writer, reader];
    const kitchen = writer.store.createThread({ title: 'Kitchen' });
    change(writer, done);
    exchange(phones);
    change(writer, unheard);
    reader.clock.advance(30);
    change(reader, { priority: 'high' });
    deleter.receive(reader.send());
    deleter.store.moveMessage(listId(deleter), 'Tea', kitchen.id, {});
    deleter.store.deleteThreadsForEver([kitchen.id]);
    exchange(phones);
    expectTea(phones, [unheard]);
  },
);

test.each<[string, Patch, Patch, Patch]>([
  ['reopened and ticked again', done, open, done],
  ['given a reminder and ticked', { type: 'todo' }, today, { ...done, ...none }],
])('a deleted entry that was %s, unheard, stays away when phones hear of that one by one', async (_, ...patches) => {
  const [before, first, second] = patches;
  for (const order of ['12', '21', '1']) {
    const { deleter, writer, reader } = await openPhones(0);
    const phones = [deleter, writer, reader];
    change(writer, before);
    exchange(phones);
    change(writer, first);
    const sent = [writer.send()];
    reader.receive(sent[0] ?? []);
    change(reader, second);
    sent.push(reader.send());
    writer.receive(sent[1] ?? []);
    deleter.clock.advance(600);
    erase(deleter);
    const deletion = deleter.send();
    for (const number of order) deleter.receive(sent[Number(number) - 1] ?? []);
    for (const phone of [writer, reader]) phone.receive(deletion);
    exchange(phones);
    expectTea(phones, []);
  }
});

test('an entry that was changed at the very time of its deletion stays when old changes are heard again', async () => {
  const { deleter, writer, reader } = await openPhones(0);
  const phones = [deleter, writer, reader];
  reader.clock.advance(3600); // The others count on from its time, and come to the same ones.
  change(reader, { priority: 'high' });
  exchange(phones);
  change(deleter, { content: 'Green tea' });
  const words = deleter.send();
  erase(deleter);
  change(writer, { priority: 'low' }, { priority: 'medium' });
  writer.receive(words);
  exchange(phones);
  for (const phone of phones) phone.receive(words);
  expectTea(phones, [{ content: 'Green tea', priority: 'medium' }]);
});

test('an entry that came back with a reminder that somebody else had cleared stays when it is moved in its list', async () => {
  const { deleter, writer, reader } = await openPhones(3600);
  const phones = [deleter, writer, reader];
  change(writer, today);
  change(reader, tomorrow, none);
  erase(deleter);
  const deletion = deleter.send();
  for (const phone of [reader, writer]) phone.receive(deletion);
  exchange(phones);
  expectTea(phones, [today]);
  change(writer, { sortIndex: 7 });
  exchange(phones);
  expectTea(phones, [today]);
});

test('a deleted entry lives on that was reopened, also where it came back before for a reminder that is cleared', async () => {
  const { deleter, writer, reader } = await openPhones(0);
  const phones = [deleter, writer, reader];
  change(writer, today);
  const reminded = writer.send();
  change(writer, none);
  change(deleter, done);
  change(reader, done, open);
  deleter.clock.advance(600);
  erase(deleter);
  const deletion = deleter.send();
  for (const phone of [writer, reader]) phone.receive(deletion);
  deleter.receive(reminded);
  exchange(phones);
  expectTea(phones, [open]);
});

test('an earlier version of the app, which tells only whose words it knew, still deletes what was reopened', async () => {
  const { deleter, writer, reader } = await openPhones(0);
  const phones = [deleter, writer, reader];
  change(writer, done);
  exchange(phones);
  change(writer, open, today);
  erase(deleter);
  const deletion = deleter.send().map((sent) => ({ ...sent, payload: { ...sent.payload, textWriters: {} } }));
  for (const phone of [reader, writer]) phone.receive(deletion);
  exchange([writer, reader]);
  expectTea([writer, reader], []);
});
