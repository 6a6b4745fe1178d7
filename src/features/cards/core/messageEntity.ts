/** The synchronisation key of an item; an item id is unique only within its card. */
export function threadMessageKey(threadId: string, messageId: string): string {
  return `${threadId}::${messageId}`;
}

export function messageEntityThreadId(entityId: string): string | null {
  const end = entityId.indexOf('::');
  return end > 0 ? entityId.slice(0, end) : null;
}

/** The same in a statement on a column `entity_id`. An index on it finds the items of a card. */
export const entityThreadIdSql = "substr(entity_id, 1, instr(entity_id, '::') - 1)";

/** When a recorded change was made; older rows know its version only. */
export const changedAtSql = 'coalesce(changed_at_micros, updated_at_micros)';

/** The item's id may itself hold the separator. */
export function messageEntityMessageId(entityId: string): string | null {
  const end = entityId.indexOf('::');
  return (end > 0 && entityId.slice(end + 2)) || null;
}
