import { expect, test } from 'vitest';
import { openMemorySql, type Sql } from '#platform';
import { newCardMessage } from '../store/newCardMessage';
import { openTestCardStore } from '../testing/openTestCardStore';
import { NewerDatabaseError, prepareTables, statementsMark } from './cardsSchema';
import { prepareCardsSchema } from './prepareCardsSchema';
import { cardsSchemaMark } from './preparedMark';

/** What each version brought: whole tables, or columns as "table.column". */
const additions: readonly (readonly [version: number, names: readonly string[]])[] = [
  [2, ['cards_messages.group_id']],
  [3, ['cards_templates.groups_json']],
  [4, ['cards_sync_outbox', 'cards_sync_entity_meta', 'cards_sync_pull_cursor']],
  [5, ['cards_sync_bootstrap', 'cards_sync_logical_clock']],
  [6, ['cards_threads.recurrence_rule_json', 'cards_messages.recurrence_rule_json']],
  [7, ['cards_threads.deleted_at']],
  [8, ['cards_sync_v2_bootstrap', 'cards_sync_v2_local_head', 'cards_sync_v2_pull_cursor']],
  [9, ['cards_sync_v2_device_meta']],
  [10, ['cards_threads.hide_from_sticky_view']],
  [11, ['cards_sync_native_migration_progress', 'cards_sync_native_change_token', 'cards_sync_native_record_meta']],
  [12, ['cards_sync_native_record_meta.system_fields_blob']],
  [13, ['cards_threads.hide_from_chat_view']],
  [14, ['cards_sync_outbox.deferred_attempts']],
  [15, ['cards_messages.reference_json']],
  [16, ['cards_threads.sticky_settings_json']],
  [17, ['cards_templates.appearance_json']],
  [18, ['cards_sync_blob_remote_presence']],
];

test.each(Array.from({ length: 17 }, (_, index) => index + 1))(
  'version %i opens with all its data',
  async (version) => {
    const { store, sql, clock } = await openTestCardStore();
    const expected = schemaOf(sql);
    const { id: threadId } = store.createThread({ title: 'Trip', colorValue: 4 });
    store.addMessage(newCardMessage({ threadId, content: 'Milk', type: 'todo', priority: 'high' }, clock.now()));
    store.saveTemplate({ ...emptyTemplate, id: 't', name: 'List', items: ['Eggs'] });
    const content = () => [store.loadThreads(), store.loadMessages(threadId), store.loadTemplates()];
    const before = content();

    becomeVersion(sql, version);
    prepareTables(sql);
    expect(content()).toEqual(before);
    expect(schemaOf(sql)).toEqual(expected);
    store.changeThread(threadId, { title: 'Later' });
  },
);

test('a changed statement has a new mark, so that it reaches databases that were prepared before', async () => {
  expect(cardsSchemaMark).toBe(statementsMark());
});

test('tables that another version has changed since the last start are prepared again', async () => {
  const { sql, store } = await openTestCardStore();
  const expected = schemaOf(sql);
  sql.exec('DROP TABLE cards_drafts');
  await prepareCardsSchema(sql);
  expect(schemaOf(sql)).toEqual(expected);
  const { id } = store.createThread({ title: 'Trip' });
  await prepareCardsSchema(sql); // Nothing to do.
  expect(store.loadThread(id)?.title).toBe('Trip');
});

test('a full disk keeps no notes closed, only a database that lacks something', async () => {
  const { sql, store } = await openTestCardStore();
  const expected = schemaOf(sql);
  const { id } = store.createThread({ title: 'Trip' });
  sql.exec('DROP INDEX idx_cards_threads_listed; VACUUM');
  sql.exec(`PRAGMA max_page_count = ${sql.first('PRAGMA page_count')?.page_count}`);
  await prepareCardsSchema(sql);
  expect(store.loadThread(id)?.title).toBe('Trip');
  sql.exec('DROP TABLE cards_drafts; VACUUM');
  sql.exec(`PRAGMA max_page_count = ${sql.first('PRAGMA page_count')?.page_count}`);
  await expect(prepareCardsSchema(sql)).rejects.toThrow('full');
  sql.exec('PRAGMA max_page_count = 10000');
  await prepareCardsSchema(sql);
  expect(schemaOf(sql)).toEqual(expected);
});

test('a message that an older version wrote into this database stands where it belongs', async () => {
  const { store, sql, clock } = await openTestCardStore();
  const { id: threadId } = store.createThread({});
  for (const content of ['first', 'second']) {
    store.addMessage(newCardMessage({ threadId, content }, clock.now()));
    clock.advance(1000);
  }
  await prepareCardsSchema(sql);
  sql.exec("UPDATE cards_messages SET created_at_micros = NULL WHERE content = 'second'");
  await prepareCardsSchema(sql);
  const { messages } = store.loadConversation(threadId, newest);
  expect(messages.map(({ content }) => content)).toEqual(['first', 'second']);
});

// Rows of earlier versions get new columns too. These came with their tables; none may join them.
test.each([
  [
    'cards_threads',
    'title color_value is_pinned sort_index kind is_archived reminder_to_alarm reminder_to_calendar chat_settings_json created_at updated_at',
  ],
  [
    'cards_messages',
    'author type content created_at sort_index is_completed priority reminder_to_alarm reminder_to_calendar',
  ],
  ['cards_templates', 'name items_json'],
])('every new column of %s has a default', async (table, first) => {
  const { sql } = await openTestCardStore();
  const bare = `SELECT name FROM pragma_table_info(?) WHERE "notnull" AND dflt_value IS NULL AND NOT pk`;
  expect(sql.all(bare, [table]).map(({ name }) => name)).toEqual(first.split(' '));
});

test('a newer database keeps its version, and opens only while it has all that this version needs', async () => {
  const { sql } = await openTestCardStore();
  sql.exec('PRAGMA user_version = 19; ALTER TABLE cards_threads ADD COLUMN mood TEXT');
  prepareTables(sql);
  expect(sql.first('PRAGMA user_version')).toEqual({ user_version: 19 });
  sql.exec('ALTER TABLE cards_messages RENAME COLUMN content TO body');
  expect(() => prepareTables(sql)).toThrow(NewerDatabaseError);
});

test('a failed upgrade leaves the old version', async () => {
  const sql = await openMemorySql();
  sql.exec('CREATE TABLE cards_threads (id TEXT PRIMARY KEY); CREATE VIEW cards_messages AS SELECT 1 AS id');
  sql.exec('PRAGMA user_version = 1');
  const before = schemaOf(sql);
  await expect(prepareCardsSchema(sql)).rejects.toThrow();
  expect(schemaOf(sql)).toEqual(before);
});

const newest = { anchorId: null, older: 10, newer: 0, hidesCompleted: false };

const emptyTemplate = {
  itemGroupIds: [],
  itemPriorities: [],
  groups: [],
  colorValue: null,
  stickyIconKey: null,
  stickyBackgroundIllustrationKey: null,
  stickyBackgroundIllustrationOpacity: null,
  stickyBackgroundImagePath: null,
  stickyBackgroundImageOpacity: null,
};

function becomeVersion(sql: Sql, version: number): void {
  sql.exec('DROP INDEX idx_cards_threads_listed');
  for (const [, names] of additions.filter(([since]) => since > version).reverse()) {
    for (const name of names) {
      const [table, column] = name.split('.');
      sql.exec(column ? `ALTER TABLE ${table} DROP COLUMN ${column}` : `DROP TABLE ${table}`);
    }
  }
  sql.exec('DROP INDEX idx_cards_messages_thread_moment; DROP INDEX idx_cards_messages_no_moment');
  sql.exec('ALTER TABLE cards_messages DROP COLUMN created_at_micros');
  sql.exec(`DROP TABLE cards_drafts; PRAGMA user_version = ${version}`);
}

/** Names and definitions of all columns and indexes, in no particular order, and the version. */
function schemaOf(sql: Sql) {
  const columns = sql.all(`SELECT t.name || '.' || c.name AS name, c.type, c."notnull", c.dflt_value, c.pk
    FROM sqlite_schema t, pragma_table_info(t.name) c WHERE t.type IN ('table', 'view') ORDER BY 1`);
  const indexes = sql.all("SELECT name FROM sqlite_schema WHERE type = 'index' ORDER BY name");
  return { columns, indexes, version: sql.first('PRAGMA user_version') };
}
