import fc from 'fast-check';
import { expect, test } from 'vitest';
import { openMemorySql, type Sql } from '#platform';
import type { CardsSyncOperation } from '../records/CardsSyncOperation';
import { TestExchangeDevice } from '../testing/TestExchangeDevice';
import { pick, type RandomStep, takeStep } from '../testing/testRandomActions';

/** Phones with one note, each of which tells what it did and then hears the others, the last one first. */
class Household {
  readonly phones: readonly TestExchangeDevice[];
  private readonly told = new Map<TestExchangeDevice, CardsSyncOperation[]>();
  private readonly heard = new Map<string, number>();

  constructor(databases: readonly Sql[]) {
    this.phones = databases.map((sql, number) => new TestExchangeDevice(sql, number));
    const items = ['Tea at 5.', 'Milk.'].map((content) => ({ content }));
    this.phones[0]?.store.createFilledThreads([{ title: 'List', items }]);
    this.settle();
  }

  sync(phone: TestExchangeDevice): void {
    this.told.set(phone, [...(this.told.get(phone) ?? []), ...phone.send()]);
    for (const [number, other] of [...this.phones.entries()].reverse()) {
      const place = `${this.phones.indexOf(phone)} ${number}`;
      const told = this.told.get(other) ?? [];
      if (other !== phone) phone.receive(told.slice(this.heard.get(place) ?? 0));
      this.heard.set(place, told.length);
    }
  }

  settle(): void {
    for (let round = 0; round < 8; round++) for (const phone of this.phones) this.sync(phone);
  }
}

function write({ store, cardIds: [id = ''] }: TestExchangeDevice, texts: readonly string[]): void {
  const items = store.loadMessages(id);
  const changed = items.map(({ id, content }, place) => ({ id, patch: { content: texts[place] ?? content } }));
  store.editMessages(id, { changed });
}

const unreadRows = 'SELECT entity_id, unread_json FROM cards_sync_entity_meta WHERE unread_json IS NOT NULL';

test.each<[string, readonly [string, string], (household: Household, phones: readonly TestExchangeDevice[]) => void]>([
  [
    'the later of two texts stood, and the other had been written together with one that stayed',
    ['6', '7'],
    (household) => household.settle(),
  ],
  [
    'an earlier version of the app heard of the missing words',
    ['5. Ann.', '5. Ben.'],
    (household, [, , cem]) => {
      const [unread] = cem?.sql.all(unreadRows) ?? [];
      household.settle();
      expect(cem?.sql.all(unreadRows)).toEqual([]);
      const { entity_id = '', unread_json = null } = unread ?? {};
      cem?.sql.run('UPDATE cards_sync_entity_meta SET unread_json = ? WHERE entity_id = ?', [unread_json, entity_id]);
    },
  ],
  [
    'somebody who had read all words erased the entry',
    ['5. Ann.', '5. Ben.'],
    (household, [ann, ben, cem]) => {
      for (const phone of [ann, ann, ben]) if (phone) household.sync(phone);
      const [id = ''] = ben?.cardIds ?? [];
      const [item] = ben?.store.loadMessages(id) ?? [];
      expect(item?.content).toBe('Tea at 5. Ben. Ann.');
      ben?.store.deleteMessage(id, item?.id ?? '');
      for (const phone of [ben, cem]) if (phone) household.sync(phone);
    },
  ],
])('a deleted note stays away after %s', async (_, [first, later], act) => {
  const household = new Household([await openMemorySql(), await openMemorySql(), await openMemorySql()]);
  const { phones } = household;
  const [ann, ben, cem] = phones as [TestExchangeDevice, TestExchangeDevice, TestExchangeDevice];
  write(ann, [`Tea at ${first}`, 'Oat milk.']);
  write(ben, [`Tea at ${later}`]);
  // Whoever knows no longer what a text was leaves it to its writers to put their words together.
  cem.sql.run(`CREATE TEMP TRIGGER forgetting AFTER INSERT ON cards_text_versions
    BEGIN DELETE FROM cards_text_versions; END`);
  for (const phone of phones) household.sync(phone);
  cem.sql.run('DROP TRIGGER forgetting');
  expect(cem.sql.all(unreadRows)).toHaveLength(1);
  act(household, phones);
  cem.store.deleteThreadsForEver(cem.cardIds);
  household.sync(cem);
  household.settle();
  for (const { cardIds } of phones) expect(cardIds).toEqual([]);
});

const runs = Number(process.env.CORVELIN_RANDOM_RUNS ?? 30);
const seed = Number(process.env.CORVELIN_RANDOM_SEED ?? 1);
test(`a note that all have read stays deleted (seed ${seed})`, { timeout: 3_600_000 }, async () => {
  const rewrite = ({ device, a, b }: RandomStep, phone: TestExchangeDevice) => {
    const texts = ['', `Tea at ${a % 10}.`, `شاي ${a % 10}`, `買${a % 10}瓶牛奶`, '👍🏽'];
    write(phone, [texts[b % 5], texts[(b + device) % 5]].slice(0, 1 + (a % 2)) as string[]);
  };
  const actions = ['sync', 'sync', 'rewrite', 'rewrite', 'rewrite', 'tick', 'erase', 'eraseAndUndo', 'trash', 'write'];
  const action = fc.constantFrom(...actions, 'deleteForEver');
  const step = fc.record({ device: fc.nat(3), action, a: fc.nat(1000), b: fc.nat(1000) });
  const property = fc.asyncProperty(fc.array(step, { minLength: 10, maxLength: 60, size: 'max' }), async (steps) => {
    const databases = await Promise.all(Array.from({ length: 4 }, () => openMemorySql()));
    const household = new Household(databases);
    for (const each of steps) {
      const phone = pick(household.phones, each.device) as TestExchangeDevice;
      phone.clock.advance(each.b % 7);
      if (each.action === 'sync') household.sync(phone);
      else if (each.action === 'rewrite') rewrite(each, phone);
      else takeStep(phone, each);
    }
    household.settle();
    const deleter = pick(household.phones, steps.length);
    deleter?.store.deleteThreadsForEver(deleter.cardIds);
    household.settle();
    for (const { cardIds } of household.phones) expect(cardIds).toEqual([]);
    await null; // Written settings are still being announced.
    for (const sql of databases) sql.close();
  });
  await fc.assert(property, { numRuns: runs, seed, endOnFailure: true });
});
