import type { Time } from '#platform';
import type { CardMessageAuthor, CardMessageContentType, CardMessageType } from './enums';

/** A quote of another item, with a copy of it that outlives the item itself. */
export interface CardMessageReference {
  readonly threadId: string;
  readonly messageId: string;
  readonly contentSnapshot: string;
  readonly authorSnapshot: CardMessageAuthor;
  readonly typeSnapshot: CardMessageType;
  readonly contentTypeSnapshot: CardMessageContentType;
  readonly createdAtSnapshot: Time;
}
