import { formatTime, parseJsonDateTime, type Time } from '#platform';
import type { CardMessage } from './CardMessage';
import { CardMessageAuthor, CardMessageContentType, CardMessageType } from './enums';
import { type LaterValues, withLater } from './laterValues';
import { isJsonMap, strictText } from './valueCoding';

/** A quote of another item, with a copy of it that outlives the item itself. */
export interface CardMessageReference extends LaterValues {
  readonly threadId: string;
  readonly messageId: string;
  readonly contentSnapshot: string;
  readonly authorSnapshot: CardMessageAuthor;
  readonly typeSnapshot: CardMessageType;
  readonly contentTypeSnapshot: CardMessageContentType;
  readonly createdAtSnapshot: Time;
}

export const CardMessageReference = {
  to(message: CardMessage): CardMessageReference {
    return {
      threadId: message.threadId,
      messageId: message.id,
      contentSnapshot: message.content,
      authorSnapshot: message.author,
      typeSnapshot: message.type,
      contentTypeSnapshot: message.contentType,
      createdAtSnapshot: message.createdAt,
    };
  },

  toJson(reference: CardMessageReference) {
    return {
      ...reference.later,
      threadId: reference.threadId,
      messageId: reference.messageId,
      contentSnapshot: reference.contentSnapshot,
      authorSnapshot: reference.authorSnapshot,
      typeSnapshot: reference.typeSnapshot,
      contentTypeSnapshot: reference.contentTypeSnapshot,
      createdAtSnapshot: formatTime(reference.createdAtSnapshot),
    };
  },

  /** Null when it names no item. `whenUndated` stands in for an unreadable time. */
  fromJson(value: unknown, whenUndated: Time): CardMessageReference | null {
    if (!isJsonMap(value)) return null;
    const threadId = strictText(value, 'threadId')?.trim();
    const messageId = strictText(value, 'messageId')?.trim();
    if (!threadId || !messageId) return null;
    const reference = {
      threadId,
      messageId,
      contentSnapshot: strictText(value, 'contentSnapshot') ?? '',
      authorSnapshot: CardMessageAuthor.decode(strictText(value, 'authorSnapshot'), 'sender'),
      typeSnapshot: CardMessageType.decode(strictText(value, 'typeSnapshot'), 'idea'),
      contentTypeSnapshot: CardMessageContentType.decode(strictText(value, 'contentTypeSnapshot'), 'text'),
      createdAtSnapshot: parseJsonDateTime(strictText(value, 'createdAtSnapshot')) ?? whenUndated,
    };
    return withLater(reference, value);
  },

  equals(a: CardMessageReference, b: CardMessageReference): boolean {
    return (
      a.threadId === b.threadId &&
      a.messageId === b.messageId &&
      a.contentSnapshot === b.contentSnapshot &&
      a.authorSnapshot === b.authorSnapshot &&
      a.typeSnapshot === b.typeSnapshot &&
      a.contentTypeSnapshot === b.contentTypeSnapshot &&
      a.createdAtSnapshot.micros === b.createdAtSnapshot.micros
    );
  },
};
