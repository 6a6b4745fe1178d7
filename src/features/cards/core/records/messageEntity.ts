/** The synchronisation key of an item; an item id is unique only within its card. */
export function threadMessageKey(threadId: string, messageId: string): string {
  return `${threadId}::${messageId}`;
}

/**
 * An item that never was. Its deletion counts as a change of the card, so that a card out of a backup lives on where it was
 * deleted, and its own texts still give way to later ones. It also keeps the time that the card showed: what was done last
 * may have been to an item that the backup lacks.
 */
export function restoredItemKey(threadId: string): string {
  return threadMessageKey(threadId, 'restored');
}

/** What such a key names; null where it names none. The item's id may itself hold the separator. */
export function itemOfKey(key: string): { readonly threadId: string | null; readonly id: string | null } {
  const end = key.indexOf('::');
  return end > 0 ? { threadId: key.slice(0, end), id: key.slice(end + 2) || null } : { threadId: null, id: null };
}

/** The card in a statement on a column `entity_id`. An index on it finds the items of a card. */
export const entityThreadIdSql = "substr(entity_id, 1, instr(entity_id, '::') - 1)";

/** The item's own id in such a statement. An index on it finds where the item was moved away from. */
export const entityItemIdSql = "substr(entity_id, instr(entity_id, '::') + 2)";

/** When a recorded change was made; older rows know its version only. */
export const changedAtSql = 'coalesce(changed_at_micros, updated_at_micros)';

/**
 * Up to when others have heard of this device with a change that waits to be sent. One that yields tells the time in its last
 * part, unless it was only sorted; see `yieldingVersion`.
 */
export const toldMicrosSql = `iif(device_id GLOB '*~[1-9]${'[0-9]'.repeat(15)}~*',
  CAST(substr(device_id, -16) AS INTEGER), updated_at_micros)`;

/** The items of the card that is the first value of a statement. ";" is the character after ":". */
export const itemsOfCardSql = "entity_type = 'message' AND entity_id > ?1 || '::' AND entity_id < ?1 || ':;'";
export const cardWithItemsSql = `(entity_type = 'thread' AND entity_id = ?1 OR ${itemsOfCardSql})`;

/**
 * `is_deleted` of an item that went with its card; one that was deleted itself has 1. Only the latter is a change of the
 * item, should the card come back.
 */
export const deletedWithCard = 2;

/** Who wrote in the title and the items of the same card. */
export const writersOfCardSql = `(SELECT id AS entity_id, text_writers_json AS writers FROM cards_threads WHERE id = ?1
  UNION ALL SELECT thread_id || '::' || id, text_writers_json FROM cards_messages WHERE thread_id = ?1)`;
