import fc from 'fast-check';
import { expect, test } from 'vitest';
import { openMemorySql, PreferencesTable } from '#platform';
import { sharedKeys } from '../preferences/sharedKeys';
import type { CardsSyncOperation } from '../records/CardsSyncOperation';
import type { CardTodoGroup } from '../records/CardTodoGroup';
import { TestExchangeDevice } from '../testing/TestExchangeDevice';
import { type Act, exchange } from '../testing/unheardPhones';

const groupsOf = ({ store }: TestExchangeDevice) => store.loadThreads()[0]?.chatSettings.todoGroups ?? [];
const namesOf = (phone: TestExchangeDevice) => groupsOf(phone).map(({ name }) => name);

/** Like the page, which sends the whole list. */
const change = (phone: TestExchangeDevice, groups: (known: readonly CardTodoGroup[]) => readonly CardTodoGroup[]) =>
  phone.store.changeThread(phone.cardIds[0] ?? '', { chatSettings: { todoGroups: groups(groupsOf(phone)) } });
const add = (id: string): Act => {
  return (phone) => change(phone, (known) => [...known, { id, name: id, sortIndex: 3000, colorIndex: 0 }]);
};
const edit = (id: string, fields: Partial<CardTodoGroup>): Act => {
  return (phone) => change(phone, (known) => known.map((group) => (group.id === id ? { ...group, ...fields } : group)));
};
const remove = (id: string): Act => {
  return ({ store, cardIds }) => store.deleteTodoGroup(cardIds[0] ?? '', id, []);
};
const type = (groupId: string, text: string): Act => {
  return ({ store, cardIds }) => store.keepDraft({ threadId: cardIds[0] ?? '', place: { groupId }, text });
};

const renameAndRemove: Act = (phone) => {
  for (const act of [edit('Home', { name: 'House' }), remove('Home')]) act(phone);
};

/** As versions of the app sent it that did not tell who names groups. */
function asBefore({ payload, ...operation }: CardsSyncOperation): CardsSyncOperation {
  const { groupWriters, todoGroups, ...settings } = Object(payload.chatSettings);
  const groups = todoGroups.map(({ textWriters, ...group }: CardTodoGroup) => group);
  return { ...operation, payload: { ...payload, chatSettings: { ...settings, todoGroups: groups } } };
}

/** Phones that have a note with the groups "Shop" and "Home". */
async function openPhones(isFromBefore = false) {
  const databases = await Promise.all([0, 1, 2, 3].map(() => openMemorySql()));
  const [maker, ...phones] = databases.map((sql, number) => new TestExchangeDevice(sql, number));
  const [ann, ben, eve] = phones;
  if (!maker || !ann || !ben || !eve) throw new Error('Four databases are needed');
  maker.store.createThread({ title: 'Garage' });
  for (const act of [add('Shop'), add('Home'), edit('Shop', { sortIndex: 1000 })]) act(maker);
  const made = maker.send();
  for (const phone of phones) phone.receive(isFromBefore ? made.map(asBefore) : made);
  return { ann, ben, eve, phones };
}

function expectSettled(phones: readonly TestExchangeDevice[]): void {
  for (const phone of phones) {
    expect(phone.shared()).toEqual(phones[0]?.shared());
    expect(phone.send()).toEqual([]);
  }
}

test.each<[string, Act, Act, readonly string[]]>([
  ['both make one', add('Shelf'), add('Cellar'), ['Shop', 'Home', 'Cellar', 'Shelf']],
  ['both name one', edit('Shop', { name: 'Market' }), edit('Home', { name: 'House' }), ['Market', 'House']],
  ['one deletes a group that the other names', remove('Home'), edit('Home', { name: 'House' }), ['Shop', 'House']],
  ['one deletes a group whose name the other is typing', remove('Home'), type('Home', 'House'), ['Shop', 'House']],
  ['one deletes a group and the other names another', remove('Home'), edit('Shop', { name: 'Market' }), ['Market']],
  ['one deletes a group that the other colours', remove('Home'), edit('Home', { colorIndex: 5 }), ['Shop']],
  ['one names and deletes a group that the other colours', renameAndRemove, edit('Home', { colorIndex: 5 }), ['Shop']],
  ['one deletes a group that the other moves', remove('Home'), edit('Home', { sortIndex: 500 }), ['Shop']],
])('of the groups of a note, when %s unheard, all phones have the same', async (_, first, second, expected) => {
  for (const isFromBefore of [false, true]) {
    for (const aheadSeconds of [-3600, 3600]) {
      const { ann, ben, eve, phones } = await openPhones(isFromBefore);
      ann.clock.advance(aheadSeconds);
      first(ann);
      second(ben);
      const [byAnn, byBen] = [ann.send(), ben.send()];
      for (const changes of [byBen, byAnn]) eve.receive(changes);
      ben.receive(byAnn);
      const sent = exchange([ben, eve]); // Ann's phone may stay closed for long.
      expect(namesOf(eve).toSorted()).toEqual(expected.toSorted());
      ann.receive([...byBen, ...sent]);
      exchange(phones);
      exchange(phones);
      expect(namesOf(ann).toSorted()).toEqual(expected.toSorted());
      expectSettled(phones);
    }
  }
});

test('a group stays when whoever deleted it knew only one of two new names', async () => {
  const { ann, ben, eve, phones } = await openPhones();
  edit('Home', { name: 'House' })(ann);
  ben.clock.advance(60);
  edit('Home', { name: 'Hut' })(ben);
  eve.receive(ben.send());
  remove('Home')(eve);
  ben.receive(ann.send());
  exchange(phones);
  for (const phone of phones) expect(namesOf(phone)).toEqual(['Shop', 'Hut']);
  expectSettled(phones);
});

test('a group whose typed name whoever deletes it knows goes, though the field is still open', async () => {
  const { ann, ben, phones } = await openPhones();
  type('Home', 'House')(ben);
  remove('Home')(ann);
  exchange(phones);
  for (const phone of phones) expect(namesOf(phone)).toEqual(['Shop', 'House']);
  remove('Home')(ann);
  exchange(phones);
  for (const phone of phones) expect(namesOf(phone)).toEqual(['Shop']);
  expectSettled(phones);
});

test('a group that an earlier version of the app deleted stays away when an old list comes late', async () => {
  const { ann, ben, eve } = await openPhones(true);
  edit('Shop', { colorIndex: 3 })(eve);
  const old = eve.send().map(asBefore);
  ann.clock.advance(3600);
  remove('Home')(ann);
  const deletion = ann.send().map(asBefore);
  ben.receive(deletion);
  add('Cellar')(ben);
  ben.receive(old);
  eve.receive(deletion);
  exchange([ben, eve]);
  for (const phone of [ben, eve]) expect(namesOf(phone)).toEqual(['Shop', 'Cellar']);
  expectSettled([ben, eve]);
});

test('a group that was made here stays when the backup of another phone is brought in', async () => {
  const { ann, ben } = await openPhones();
  add('Shelf')(ann);
  ben.clock.advance(60);
  add('Cellar')(ben);
  const cards = new Map(ben.store.loadThreads().map((card) => [card, []]));
  ann.store.restore({ cards, templates: [], replaces: null });
  expect(namesOf(ann)).toEqual(['Shop', 'Home', 'Cellar', 'Shelf']);
});

test('a restored backup brings back the groups that were deleted since, on all phones', async () => {
  const { ann, ben, phones } = await openPhones();
  const cards = new Map(ann.store.loadThreads().map((card) => [card, []]));
  remove('Home')(ann);
  add('Shelf')(ben);
  exchange(phones);
  new PreferencesTable(ann.sql).setBoolean(sharedKeys.replacesOthers, true);
  ann.store.restore({ cards, templates: [], replaces: { preferences: null } });
  new PreferencesTable(ann.sql).setBoolean(sharedKeys.syncEnabled, true);
  ann.restart();
  const restored = ann.store.exchange.buildSnapshotOperations();
  for (const phone of phones) if (phone !== ann) phone.receive(restored);
  exchange(phones);
  for (const phone of phones) expect(namesOf(phone)).toEqual(['Shop', 'Home']);
  expectSettled(phones);
});

// `CORVELIN_RANDOM_RUNS=1000 CORVELIN_RANDOM_SEED=2 npx vitest run unheardGroups` draws other programs.
const runs = Number(process.env.CORVELIN_RANDOM_RUNS ?? 30);
const seed = Number(process.env.CORVELIN_RANDOM_SEED ?? 1);
const stepOf = fc.record({
  device: fc.nat(2),
  action: fc.constantFrom('add', 'name', 'remove', 'colour', 'send', 'send', 'hear', 'hear'),
  a: fc.nat(9),
});

test('whoever makes, names, colours and deletes groups, none is lost and none comes back', {
  timeout: 3_600_000,
}, async () => {
  const program = fc.asyncProperty(fc.array(stepOf, { minLength: 5, maxLength: 40, size: 'max' }), async (steps) => {
    const { phones } = await openPhones();
    const mail = phones.map((): CardsSyncOperation[] => []);
    const [deleted, named] = [new Set<string>(), new Set<string>()];
    const made = new Set(['Shop', 'Home']);
    for (const [number, { device, action, a }] of steps.entries()) {
      const phone = phones[device] as TestExchangeDevice;
      const id = groupsOf(phone)[a % Math.max(1, groupsOf(phone).length)]?.id ?? '';
      phone.clock.advance(a);
      if (action === 'add') {
        add(`${number}`)(phone);
        made.add(`${number}`);
      } else if (action === 'send') {
        const sent = phone.send();
        for (const [to, letters] of mail.entries()) if (to !== device) letters.push(...sent);
      } else if (action === 'hear') phone.receive(mail[device]?.splice(a % 3, 1) ?? []);
      else if (id && action === 'remove') {
        remove(id)(phone);
        deleted.add(id);
      } else if (id && action === 'name') {
        edit(id, { name: `${id}, ${number}` })(phone);
        named.add(id);
      } else if (id) edit(id, { colorIndex: a })(phone);
    }
    for (const [to, letters] of mail.entries()) phones[to]?.receive(letters);
    for (let round = 0; round < 3; round++) exchange(phones);
    expectSettled(phones);
    const ids = groupsOf(phones[0] as TestExchangeDevice).map(({ id }) => id);
    for (const id of made) {
      if (!deleted.has(id)) expect(ids).toContain(id);
      else if (!named.has(id)) expect(ids).not.toContain(id);
    }
    for (const { sql } of phones) sql.close();
  });
  await fc.assert(program, { seed, numRuns: runs });
});
