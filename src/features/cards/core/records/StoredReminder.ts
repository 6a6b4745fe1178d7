import { type SqlRow, Time } from '#platform';
import { CardReminder } from './CardReminder';
import { CardMessagePriority, CardMessageType } from './enums';
import { readMoment } from './storedMoment';
import { lenientBool, required, strictText } from './valueCoding';

/** A reminder that is set, with what its notification and the list of overdue todos tell of it. */
export interface StoredReminder extends CardReminder {
  readonly cardId: string;
  readonly cardTitle: string;
  readonly isCardArchived: boolean;
  /** Null when it is the card's own reminder. */
  readonly item: RemindedItem | null;
}

export interface RemindedItem {
  readonly id: string;
  readonly type: CardMessageType;
  /** Its beginning. */
  readonly content: string;
  readonly isCompleted: boolean;
  readonly priority: CardMessagePriority;
}

/** A todo that was ticked. Its reminder is usually gone by then. */
export interface CompletedTodo {
  readonly reminder: StoredReminder;
  /** When, in milliseconds since 1970. */
  readonly at: number;
}

const reminderColumns = Object.keys(CardReminder.toRow(CardReminder.none));
const own = reminderColumns.join(', ');
const ofItem = reminderColumns.map((column) => `item.${column}`).join(', ');
const selectItems = `
    SELECT thread_id, title, is_archived, ${ofItem},
      item.id, type, substr(content, 1, 500) AS content, is_completed, priority, completed_at, completed_at_micros
    FROM cards_messages item JOIN cards_threads card ON card.id = thread_id`;

export const StoredReminder = {
  /** Cards in the trash are silent, archived ones are not. */
  statement: `
    SELECT id AS thread_id, title, is_archived, ${own},
      NULL AS id, NULL AS type, NULL AS content, NULL AS is_completed, NULL AS priority, NULL AS completed_at,
      NULL AS completed_at_micros
    FROM cards_threads WHERE reminder_at IS NOT NULL AND deleted_at IS NULL
    UNION ALL ${selectItems}
    WHERE item.reminder_at IS NOT NULL AND deleted_at IS NULL`,

  /** Between two stored forms of a time; the index serves it. */
  completedStatement: `${selectItems}
    WHERE completed_at > ? AND completed_at < ? AND type = 'todo' AND is_completed AND deleted_at IS NULL`,

  fromRow(row: SqlRow): StoredReminder {
    const id = strictText(row, 'id');
    return {
      cardId: required(strictText(row, 'thread_id'), 'thread_id'),
      cardTitle: strictText(row, 'title') ?? '',
      isCardArchived: lenientBool(row.is_archived),
      ...CardReminder.fromRow(row),
      item: id === null ? null : itemFromRow(id, row),
    };
  },

  completedFromRow(row: SqlRow): CompletedTodo {
    const completed = required(readMoment(strictText(row, 'completed_at'), row.completed_at_micros), 'completed_at');
    return { reminder: StoredReminder.fromRow(row), at: Time.toMillis(completed.time) };
  },
};

function itemFromRow(id: string, row: SqlRow): RemindedItem {
  return {
    id,
    type: CardMessageType.decode(strictText(row, 'type'), 'idea'),
    content: strictText(row, 'content') ?? '',
    isCompleted: lenientBool(row.is_completed),
    priority: CardMessagePriority.decode(strictText(row, 'priority'), 'none'),
  };
}
