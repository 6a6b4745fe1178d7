import type { Sql } from '#platform';
import type { CardsDatabase } from '../database/CardsDatabase';
import type { CardMessage } from '../records/CardMessage';

export interface ItemCounts {
  readonly items: number;
  readonly attachments: number;
}

/** What the tile of a card shows of its items. */
export interface TileItems {
  /** Of a long card only the first ones that are shown, in the order of the card. */
  readonly messages: readonly CardMessage[];
  readonly counts: ItemCounts;
}

/** More than a tile has room for. */
const mostItems = 12;
const inCard = 'sort_index, created_at_micros, id';
const isEmpty = "trim(content, char(9, 10, 13, 32)) = ''"; // Only spaces by itself.
/** As `previewItems`: what is still to do, by its priority, then the ideas, then what was done last. */
const noteOrder = `
  CASE WHEN type = 'media' OR ${isEmpty} THEN 3 WHEN type = 'idea' THEN 1 ELSE 2 * is_completed END,
  CASE WHEN type <> 'todo' THEN 0 WHEN is_completed THEN -coalesce(completed_at_micros, created_at_micros)
    ELSE instr('high medium low none', priority) END,
  ${inCard}`;
/** As `lastMessage`. */
const chatOrder = `${isEmpty}, created_at_micros DESC, sort_index DESC`;

/** To read hundreds of items takes longer than all else that the first screen needs of the database. */
export function loadTileItems(sql: Sql, database: CardsDatabase, threadId: string, isChat: boolean): TileItems {
  const rows = sql.all(
    `SELECT * FROM (SELECT * FROM cards_messages WHERE thread_id = ? ORDER BY ${isChat ? chatOrder : noteOrder} LIMIT ?)
     ORDER BY ${inCard}`,
    [threadId, mostItems],
  );
  const messages = database.readMessages(rows);
  if (rows.length < mostItems) return { messages, counts: countItems(messages) };
  const all = sql.first(
    "SELECT count(*) AS items, sum(type = 'media') AS attachments FROM cards_messages WHERE thread_id = ?",
    [threadId],
  );
  return { messages, counts: { items: Number(all?.items), attachments: Number(all?.attachments) } };
}

export function countItems(items: readonly CardMessage[]): ItemCounts {
  return { items: items.length, attachments: items.filter(({ type }) => type === 'media').length };
}
