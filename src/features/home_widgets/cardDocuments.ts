import { parseJsonDateTime, type Sql, type SqlRow } from '#platform';
import { utcText } from './utcText';

interface LiveCard {
  readonly row: SqlRow;
  readonly updatedMicros: number;
}

const richCount = 50;
const recentCount = 8;
/** Longer texts end there: no widget has room for more. */
const content = 'substr(content, 1, 500) AS content';

export function cardDocuments(sql: Sql) {
  const cards = liveCards(sql);
  const recent = (hidden: string) => {
    const shown = cards.filter(({ row }) => !row[hidden]).slice(0, recentCount);
    return { threads: shown.map((card) => recentCard(sql, card)) };
  };
  return {
    recent_threads: recent('hide_from_sticky_view'),
    recent_chats: recent('hide_from_chat_view'),
    threads_data: { threads: cards.slice(0, richCount).map((card) => cardWithItems(sql, card)) },
  };
}

/** The latest edit first. Compared as moments: the texts of local and UTC times do not sort together. */
function liveCards(sql: Sql): readonly LiveCard[] {
  const rows = sql.all(`
    SELECT id, title, color_value, updated_at, hide_from_sticky_view, hide_from_chat_view
    FROM cards_threads WHERE deleted_at IS NULL AND NOT is_archived`);
  const cards = rows.map((row) => ({ row, updatedMicros: parseJsonDateTime(row.updated_at)?.micros ?? 0 }));
  return cards.sort((a, b) => b.updatedMicros - a.updatedMicros);
}

function describe({ row, updatedMicros }: LiveCard) {
  return { id: row.id, title: row.title, colorValue: row.color_value, updatedAt: utcText(updatedMicros) };
}

function recentCard(sql: Sql, card: LiveCard) {
  const { updatedAt, ...rest } = describe(card);
  const rows = sql.all(
    `SELECT ${content} FROM cards_messages WHERE thread_id = ? ORDER BY created_at_micros DESC, id DESC LIMIT 6`,
    [card.row.id ?? null],
  );
  const texts = rows.map((row) => String(row.content).trim());
  const recentMessages = texts.filter((text) => text !== '').slice(0, 2);
  return { ...rest, preview: recentMessages[0] ?? '', recentMessages, updatedAt };
}

function cardWithItems(sql: Sql, card: LiveCard) {
  const all = (rest: string) => {
    const columns = `id, type, ${content}, is_completed, priority, created_at_micros`;
    return sql.all(`SELECT ${columns} FROM cards_messages WHERE thread_id = ? ${rest}`, [card.row.id ?? null]);
  };
  const createdAt = (row: SqlRow) => utcText(Number(row.created_at_micros));
  const newestFirst = 'ORDER BY created_at_micros DESC, id DESC';
  const [idea] = all(`AND type = 'idea' ${newestFirst} LIMIT 1`);
  const open = all("AND type = 'todo' AND NOT is_completed ORDER BY sort_index, created_at_micros, id LIMIT 30");
  return {
    ...describe(card),
    hasAnyTodo: open.length > 0 || all("AND type = 'todo' LIMIT 1").length > 0,
    openTodos: open.map((row) => ({
      id: row.id,
      content: row.content,
      priority: row.priority,
      createdAt: createdAt(row),
    })),
    latestIdeaContent: idea?.content ?? null,
    latestIdeaCreatedAt: idea ? createdAt(idea) : null,
    latestEntries: all(`${newestFirst} LIMIT 5`).map((row) => ({
      type: row.type,
      content: row.content,
      isCompleted: row.is_completed === 1,
      createdAt: createdAt(row),
    })),
  };
}
