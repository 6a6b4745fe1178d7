import type { Preferences, Sql, SqlRow } from '#platform';
import { deletedStickyBackgroundsKey } from './stickyBackgroundImageLibrary';

// These look at texts, not at records: a row that cannot be read keeps its files, too.

/** The attachment files named by these cards and their items. */
export function blobHashesOfThreads(sql: Sql, threadIds: readonly string[]): ReadonlySet<string> {
  const rows = threadIds.flatMap((id) => [
    ...sql.all('SELECT chat_settings_json AS text FROM cards_threads WHERE id = ?', [id]),
    ...sql.all('SELECT attachment_json AS text FROM cards_messages WHERE thread_id = ?', [id]),
  ]);
  return hashesIn(rows);
}

/** Those that no card, item, template or setting names, such as the library of backgrounds. */
export function unnamedBlobHashes(sql: Sql, preferences: Preferences, hashes: ReadonlySet<string>): readonly string[] {
  if (hashes.size === 0) return [];
  const settings = [...preferences.entries('')].filter(([key]) => key !== deletedStickyBackgroundsKey);
  const named = hashesIn([
    ...sql.all('SELECT chat_settings_json AS text FROM cards_threads'),
    ...sql.all('SELECT attachment_json AS text FROM cards_messages WHERE attachment_json IS NOT NULL'),
    ...sql.all('SELECT appearance_json AS text FROM cards_templates'),
    { text: JSON.stringify(settings) },
  ]);
  return [...hashes].filter((hash) => !named.has(hash));
}

function hashesIn(rows: readonly SqlRow[]): ReadonlySet<string> {
  const texts = rows.map((row) => String(row.text ?? '').toLowerCase());
  return new Set(texts.flatMap((text) => text.match(/[0-9a-f]{64}/g) ?? []));
}
