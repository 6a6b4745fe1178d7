import { type CardStore, prioritiesFromHighest } from '#features/cards/core';
import { addDays, formatTime, type Sql, startOfDay, Time } from '#platform';

const openTodos = `
  FROM cards_messages item JOIN cards_threads card ON card.id = thread_id
  WHERE type = 'todo' AND NOT is_completed AND deleted_at IS NULL AND NOT is_archived`;
/** Longer texts end there: no widget has room for more. */
const shownText = 'substr(content, 1, 500) AS content';

export function todoDocuments(sql: Sql, cards: CardStore, now: Time) {
  return { inbox_todos: inboxTodos(sql), priority: priorityBuckets(sql), weekly_done: weeklyDone(cards, now) };
}

/** Todos that nothing reminds of. */
function inboxTodos(sql: Sql) {
  const places = prioritiesFromHighest.map((priority, place) => `WHEN '${priority}' THEN ${place}`).join(' ');
  const rows = sql.all(`
    SELECT item.id, thread_id, title, color_value, ${shownText}, priority ${openTodos} AND item.reminder_at IS NULL
    ORDER BY CASE priority ${places} ELSE 3 END, created_at_micros DESC LIMIT 20`);
  const items = rows.map((row) => ({
    id: row.id,
    threadId: row.thread_id,
    threadTitle: row.title,
    threadColor: row.color_value,
    title: row.content,
    priority: row.priority,
  }));
  return { items, totalCount: items.length };
}

function priorityBuckets(sql: Sql) {
  const counts = sql.all(`SELECT priority, count(*) AS count ${openTodos} GROUP BY priority`);
  const buckets = prioritiesFromHighest.map((priority) => {
    const newest = sql.all(
      `SELECT thread_id, title, ${shownText} ${openTodos} AND priority = ? ORDER BY created_at_micros DESC LIMIT 3`,
      [priority],
    );
    return {
      priority,
      count: counts.find((row) => row.priority === priority)?.count ?? 0,
      topTitles: newest.map(({ content, title }) => content || title),
      topThreadIds: newest.map((row) => row.thread_id),
    };
  });
  return { buckets };
}

function weeklyDone(cards: CardStore, now: Time) {
  const daysSinceMonday = (Time.toDate(now).getDay() + 6) % 7;
  const monday = addDays(startOfDay(now), -daysSinceMonday);
  const [from, to] = [monday, addDays(monday, 7)].map((time) => Time.toMillis(time));
  return { count: cards.loadCompletedTodos(from ?? 0, to ?? 0).length, weekStart: formatTime(monday) };
}
