import type { SqlRow } from '#platform';
import { CardReminder } from './CardReminder';
import { CardMessagePriority, CardMessageType } from './enums';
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

const reminderColumns = ['reminder_at', 'reminder_to_alarm', 'reminder_to_calendar', 'recurrence_rule_json'];
const own = reminderColumns.join(', ');
const ofItem = reminderColumns.map((column) => `item.${column}`).join(', ');

export const StoredReminder = {
  /** Cards in the trash are silent, archived ones are not. */
  statement: `
    SELECT id AS thread_id, title, is_archived, ${own},
      NULL AS id, NULL AS type, NULL AS content, NULL AS is_completed, NULL AS priority
    FROM cards_threads WHERE reminder_at IS NOT NULL AND deleted_at IS NULL
    UNION ALL
    SELECT thread_id, title, is_archived, ${ofItem}, item.id, type, substr(content, 1, 500), is_completed, priority
    FROM cards_messages item JOIN cards_threads card ON card.id = thread_id
    WHERE item.reminder_at IS NOT NULL AND deleted_at IS NULL`,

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
