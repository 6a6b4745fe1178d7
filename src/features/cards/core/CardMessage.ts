import { formatTime, parseJsonDateTime, type SqlRow, type Time } from '#platform';
import { CardAttachment } from './CardAttachment';
import { CardMessageReference } from './CardMessageReference';
import { CardReminder } from './CardReminder';
import { type Creation, creationText, readCreation } from './createdMoment';
import { CardMessageAuthor, CardMessageContentType, CardMessagePriority, CardMessageType } from './enums';
import {
  decodeOrNull,
  isJsonMap,
  type JsonMap,
  lenientBool,
  required,
  strictBoolean,
  strictNumberAsInteger,
  strictText,
  trimmedTextOrNull,
} from './valueCoding';

/** One item of a card: an idea, a todo or a media entry. */
export interface CardMessage extends Creation, CardReminder {
  /** Unique only within its card. */
  readonly id: string;
  readonly threadId: string;
  readonly author: CardMessageAuthor;
  readonly type: CardMessageType;
  readonly content: string;
  /** Smaller comes first within the card. */
  readonly sortIndex: number;
  readonly isCompleted: boolean;
  readonly completedAt: Time | null;
  readonly priority: CardMessagePriority;
  /** A todo group of the card; null is ungrouped. */
  readonly groupId: string | null;
  readonly contentType: CardMessageContentType;
  readonly attachment: CardAttachment | null;
  readonly reference: CardMessageReference | null;
}

export const CardMessage = {
  /** The form for other devices. */
  toSyncJson(item: CardMessage) {
    return { ...CardMessage.toJson(item), createdAtMicros: item.createdAt.micros };
  },

  toJson(item: CardMessage) {
    return {
      id: item.id,
      threadId: item.threadId,
      author: item.author,
      type: item.type,
      content: item.content,
      createdAt: creationText(item),
      sortIndex: item.sortIndex,
      isCompleted: item.isCompleted,
      completedAt: item.completedAt && formatTime(item.completedAt),
      priority: item.priority,
      groupId: item.groupId,
      ...CardReminder.toJson(item),
      contentType: item.contentType,
      attachment: item.attachment && CardAttachment.toPortableJson(item.attachment),
      reference: item.reference && CardMessageReference.toJson(item.reference),
    };
  },

  /** Whether other devices have the same of both: they never learn where this one keeps a file. */
  isSameElsewhere(a: CardMessage, b: CardMessage): boolean {
    return JSON.stringify(CardMessage.toJson(a)) === JSON.stringify(CardMessage.toJson(b));
  },

  /** `now` stands in for times that are missing, the item as this device has it for the moment of the same `createdAt`. */
  fromJson(json: JsonMap, now: Time, stored: CardMessage | null = null): CardMessage {
    const isSameText = stored !== null && creationText(stored) === json.createdAt;
    const moment = json.createdAtMicros ?? (isSameText ? stored.createdAt.micros : null);
    const creation = readCreation(json.createdAt, moment) ?? { createdAt: now };
    return {
      id: strictText(json, 'id') ?? '',
      threadId: strictText(json, 'threadId') ?? '',
      ...enumFields(json),
      contentType: CardMessageContentType.decode(strictText(json, 'contentType'), 'text'),
      content: strictText(json, 'content') ?? '',
      ...creation,
      sortIndex: strictNumberAsInteger(json, 'sortIndex') ?? creation.createdAt.micros,
      isCompleted: strictBoolean(json, 'isCompleted') ?? false,
      completedAt: parseJsonDateTime(json.completedAt),
      groupId: trimmedTextOrNull(strictText(json, 'groupId')),
      ...CardReminder.fromJson(json),
      attachment: isJsonMap(json.attachment) ? CardAttachment.fromJson(json.attachment) : null,
      reference: CardMessageReference.fromJson(json.reference, now),
    };
  },

  /** The columns of cards_messages. */
  toRow(item: CardMessage): SqlRow {
    return {
      id: item.id,
      thread_id: item.threadId,
      author: item.author,
      type: item.type,
      content: item.content,
      created_at: creationText(item),
      created_at_micros: item.createdAt.micros,
      sort_index: item.sortIndex,
      is_completed: Number(item.isCompleted),
      completed_at: item.completedAt && formatTime(item.completedAt),
      priority: item.priority,
      group_id: item.groupId,
      ...CardReminder.toRow(item),
      content_type: item.contentType,
      attachment_json: item.attachment && JSON.stringify(CardAttachment.toStoredJson(item.attachment)),
      reference_json: item.reference && JSON.stringify(CardMessageReference.toJson(item.reference)),
    };
  },

  fromRow(row: SqlRow): CardMessage {
    const creation = required(readCreation(strictText(row, 'created_at'), row.created_at_micros), 'created_at');
    return {
      id: required(strictText(row, 'id'), 'id'),
      threadId: required(strictText(row, 'thread_id'), 'thread_id'),
      ...enumFields(row),
      contentType: CardMessageContentType.decode(strictText(row, 'content_type'), 'text'),
      content: strictText(row, 'content') ?? '',
      ...creation,
      sortIndex: Number.isInteger(row.sort_index) ? Number(row.sort_index) : creation.createdAt.micros,
      isCompleted: lenientBool(row.is_completed),
      completedAt: parseJsonDateTime(strictText(row, 'completed_at')),
      groupId: trimmedTextOrNull(strictText(row, 'group_id')),
      ...CardReminder.fromRow(row),
      attachment: decodeOrNull(strictText(row, 'attachment_json'), CardAttachment.fromJson),
      reference: decodeOrNull(strictText(row, 'reference_json'), (json) =>
        CardMessageReference.fromJson(json, creation.createdAt),
      ),
    };
  },
};

function enumFields(values: JsonMap) {
  return {
    author: CardMessageAuthor.decode(strictText(values, 'author'), 'sender'),
    type: CardMessageType.decode(strictText(values, 'type'), 'idea'),
    priority: CardMessagePriority.decode(strictText(values, 'priority'), 'none'),
  };
}
