import { expect, test } from 'vitest';
import { openMemorySql, type Sql, type SqlRow, type SqlValue } from '#platform';
import { CardAttachment } from '../records/CardAttachment';
import { CardTemplate } from '../records/CardTemplate';
import { openTestCardStore } from '../testing/openTestCardStore';
import type { CardStore } from './CardStore';
import type { CardsChange } from './CardsChange';
import { newCardMessage } from './newCardMessage';

const template = CardTemplate.fromJson({ id: 't', name: 'List', items: ['Eggs', 'Milk'] });
const message = newCardMessage({ threadId: '', id: 'm4', content: 'New' }, { micros: 9_000_000, isUtc: false });
const sticky = (threadIds: string[]) => ({ kind: 'sticky', threadIds, stickyMasonryColumns: new Map() }) as const;

type Act = (store: CardStore, a: string, b: string) => unknown;

// Card a has the items m1 to m3, card b is new and empty.
test.each<[string, Act, before?: Act]>([
  ['createThread', (store) => store.createThread({ title: 'New' })],
  ['createFilledThreads', (store) => store.createFilledThreads([{ title: 'New', items: [{ content: 'x' }] }])],
  ['getOrCreateScratchCard', (store) => store.getOrCreateScratchCard('Quick', [])],
  ['changeThreads', (store, a, b) => store.changeThreads([a, b], { title: 'Same', isArchived: true })],
  ['pinThreads', (store, a, b) => store.pinThreads([a, b], true)],
  ['reorderThreads', (store, a, b) => store.reorderThreads(sticky([a, b]), [a, b])],
  ['trashThreads', (store, a, b) => store.trashThreads([a, b])],
  [
    'deleteTrashedThreads',
    (store, a, b) => store.deleteTrashedThreads([a, b]),
    (store, a, b) => store.trashThreads([a, b]),
  ],
  ['discardUntouchedThread', (store, _, b) => store.discardUntouchedThread(b, 'B')],
  [
    'editMessages',
    (store, a) => {
      const changed = [{ id: 'm1', patch: { content: 'x', isCompleted: true } }];
      store.editMessages(a, { added: [message], changed, deletedIds: ['m2'] });
    },
  ],
  ['sendMessage', (store, a) => store.sendMessage({ ...message, threadId: a })],
  [
    'bringBack',
    (store, a) => {
      const card = store.loadThread(a);
      if (card) store.bringBack({ card, writtenId: message.id, items: [{ ...message, threadId: a }] });
    },
  ],
  ['moveMessage', (store, a, b) => store.moveMessage(a, 'm1', b, { groupId: null, sortIndex: 1 })],
  ['deleteTodoGroup', (store, a) => store.deleteTodoGroup(a, 'g', ['m2'])],
  ['saveTemplate', (store) => store.saveTemplate({ ...template, name: 'Other' })],
  ['deleteTemplate', (store) => store.deleteTemplate('t')],
  ['hiding a built-in template', (store) => store.deleteTemplate('travel_packing_v1')],
  ['createThreadFromTemplate', (store) => store.createThreadFromTemplate(template)],
])('%s happens completely, with all that other devices must learn, or not at all', async (_, act, prepare) => {
  const sql = new FailingSql(await openMemorySql());
  let notices = 0;
  const { store, clock } = await openTestCardStore({ sql, onChanged: () => notices++ });
  const [a, b] = [store.createThread({ title: 'A' }).id, store.createThread({ title: 'B' }).id];
  for (const id of ['m1', 'm2', 'm3']) {
    clock.advance(1);
    store.addMessage(newCardMessage({ threadId: a, id, content: id }, clock.now()));
  }
  store.changeThread(a, { chatSettings: { todoGroups: [{ id: 'g', name: 'Food', sortIndex: 1000, colorIndex: 0 }] } });
  store.editMessages(a, {
    changed: [
      { id: 'm1', patch: { groupId: 'g' } },
      { id: 'm2', patch: { groupId: 'g', type: 'todo' } },
    ],
  });
  const attachment = CardAttachment.fromJson({ type: 'file', blobHash: 'a'.repeat(64) });
  store.changeMessage(a, 'm3', { attachment });
  store.keepDraft({ threadId: a, place: { messageId: 'm1' }, text: 'typed' });
  store.saveTemplate(template);
  prepare?.(store, a, b);
  sql.exec('DELETE FROM cards_sync_outbox');

  const before = contentOf(sql);
  notices = 0;
  sql.failEverywhere(
    () => act(store, a, b),
    () => expect([contentOf(sql), notices]).toEqual([before, 0]),
  );
  const changed = changedEntities(before, contentOf(sql));
  expect(changed).not.toEqual([]);
  expect(waitingEntities(sql)).toEqual(expect.arrayContaining(changed));
  expect(notices).toBe(1);
});

test.each(['overwrite', 'merge'])('a backup is restored completely or not at all: %s', async (mode) => {
  const sql = new FailingSql(await openMemorySql());
  const changes: CardsChange[] = [];
  const { store, clock, preferences } = await openTestCardStore({ sql, onChanged: (change) => changes.push(change) });
  const cards = ['Restored', 'Here'].map((title) => store.createThread({ title }));
  const backup = new Map(cards.map((card) => [card, [{ ...message, threadId: card.id }]]));
  clock.advance(1);
  store.deleteThreadsForEver([cards[0]?.id ?? '']);
  const { id: otherId } = store.createThread({ title: 'Other' });
  store.saveTemplate(template);
  preferences.setBoolean('cards_webdav_sync_enabled_v1', true);
  preferences.setText('setting', 'mine');
  const settings = new Map([['setting', { type: 'text', value: 'restored' }]] as const);
  const replaces = mode === 'overwrite' ? { preferences: settings } : null;

  const before = contentOf(sql);
  sql.failEverywhere(
    () => store.restore({ cards: backup, templates: [], replaces }),
    () => expect(contentOf(sql)).toEqual(before),
  );
  const told = cards.map(({ id }) => changes.at(-1)?.threads.get(id));
  expect(told).toEqual([new Set([message.id]), new Set([message.id])]);
  const isKept = mode === 'merge';
  expect(store.loadThread(otherId) !== null).toBe(isKept);
  expect(store.loadTemplates().map(({ id }) => id)).toEqual(isKept ? ['t'] : []);
  expect(preferences.getText('setting')).toBe(isKept ? 'mine' : 'restored');
  expect(cards.map(({ id }) => store.loadThread(id)?.preview)).toEqual(['New', 'New']);
  expect(preferences.getBoolean('cards_webdav_sync_enabled_v1')).toBe(false);
  // When the user switches it on again, all is published after overwriting, and after merging what came back.
  expect(waitingEntities(sql).length > 0).toBe(isKept);
});

/** Fails once a number of statements has run; the end of a transaction counts as one. */
class FailingSql implements Sql {
  readonly failure = new Error('The disk is full');
  private left = Number.POSITIVE_INFINITY;

  constructor(private readonly sql: Sql) {}

  /** Lets the first statement fail, then the second, until the work gets through; looks what each failure left. */
  failEverywhere(work: () => unknown, look: () => void): void {
    for (let statements = 0; ; statements++) {
      this.left = statements;
      const error = errorOf(work);
      this.left = Number.POSITIVE_INFINITY;
      if (!error) return;
      expect(error).toBe(this.failure);
      look();
    }
  }

  exec = (statements: string) => this.step(() => this.sql.exec(statements));
  run = (statement: string, values?: readonly SqlValue[]) => this.step(() => this.sql.run(statement, values));
  all = (statement: string, values?: readonly SqlValue[]) => this.step(() => this.sql.all(statement, values));
  first = (statement: string, values?: readonly SqlValue[]) => this.step(() => this.sql.first(statement, values));
  close = () => this.sql.close();

  transaction<T>(work: () => T): T {
    return this.sql.transaction(() => {
      const result = work();
      return this.step(() => result);
    });
  }

  private step<T>(work: () => T): T {
    if (this.left-- <= 0) throw this.failure;
    return work();
  }
}

function errorOf(work: () => unknown): unknown {
  try {
    work();
    return null;
  } catch (error) {
    return error;
  }
}

/** Every row of every table. */
function contentOf(sql: Sql): ReadonlyMap<string, readonly SqlRow[]> {
  const tables = sql.all("SELECT name FROM sqlite_schema WHERE type = 'table'").map((row) => String(row.name));
  return new Map(tables.map((table) => [table, sql.all(`SELECT * FROM ${table}`)]));
}

function changedEntities(before: ReturnType<typeof contentOf>, after: ReturnType<typeof contentOf>): string[] {
  const entities = (content: ReturnType<typeof contentOf>) => {
    const rows = (table: string) => content.get(table) ?? [];
    return new Map([
      // Each device works out preview and time for itself.
      ...rows('cards_threads').map((row) => {
        const { preview, preview_type, updated_at, updated_at_micros, ...shared } = row;
        return [`thread ${row.id}`, textOf(shared)] as const;
      }),
      ...rows('cards_messages').map((row) => [`message ${row.thread_id}::${row.id}`, textOf(row)] as const),
      ...rows('cards_templates').map((row) => [`template ${row.id}`, textOf(row)] as const),
    ]);
  };
  const [old, current] = [entities(before), entities(after)];
  const isCardGone = (name: string) =>
    name.startsWith('message') && !current.has(`thread ${name.slice(8).split('::')[0]}`);
  return [...new Set([...old.keys(), ...current.keys()])].filter(
    (name) => old.get(name) !== current.get(name) && !isCardGone(name),
  );
}

function waitingEntities(sql: Sql): string[] {
  // A card in which nothing stands yet waits until something does.
  return sql
    .all(
      `SELECT entity_type, entity_id FROM cards_sync_outbox
       UNION ALL SELECT 'thread', thread_id FROM cards_sync_starters`,
    )
    .map((row) => `${row.entity_type} ${row.entity_id}`);
}

const textOf = (row: SqlRow) => JSON.stringify(row);
