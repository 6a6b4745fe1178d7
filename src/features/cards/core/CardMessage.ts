import type { Time } from '#platform';
import type { CardAttachment } from './CardAttachment';
import type { CardMessageReference } from './CardMessageReference';
import type { CardReminderSchedule } from './CardReminderSchedule';
import type { CardMessageAuthor, CardMessageContentType, CardMessagePriority, CardMessageType } from './enums';

/** One item of a card: an idea, a todo or a media entry. */
export interface CardMessage {
  /** Unique only within its card. */
  readonly id: string;
  readonly threadId: string;
  readonly author: CardMessageAuthor;
  readonly type: CardMessageType;
  readonly content: string;
  readonly createdAt: Time;
  /** Smaller comes first within the card. */
  readonly sortIndex: number;
  readonly isCompleted: boolean;
  readonly completedAt: Time | null;
  readonly priority: CardMessagePriority;
  /** A todo group of the card; null is ungrouped. */
  readonly groupId: string | null;
  readonly reminderAt: Time | null;
  readonly reminderToAlarm: boolean;
  readonly reminderToCalendar: boolean;
  readonly recurrenceRule: CardReminderSchedule | null;
  readonly contentType: CardMessageContentType;
  readonly attachment: CardAttachment | null;
  readonly reference: CardMessageReference | null;
}
