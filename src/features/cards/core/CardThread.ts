import type { Time } from '#platform';
import type { CardChatSettings } from './CardChatSettings';
import type { CardReminderSchedule } from './CardReminderSchedule';
import type { CardStickySettings } from './CardStickySettings';
import type { CardMessageType, CardThreadKind } from './enums';

/** One card. It can be a sticky note and a chat at once. */
export interface CardThread {
  readonly id: string;
  readonly title: string;
  /** 0 is no colour, 1 to 11 the palette; a larger value is an ARGB colour of earlier versions. */
  readonly colorValue: number;
  readonly isPinned: boolean;
  /** Larger comes first, among the pinned and among the unpinned cards. */
  readonly sortIndex: number;
  readonly kind: CardThreadKind;
  readonly templateId: string | null;
  readonly isArchived: boolean;
  /** Set exactly while the card is in the trash. */
  readonly deletedAt: Time | null;
  readonly reminderAt: Time | null;
  readonly reminderToAlarm: boolean;
  readonly reminderToCalendar: boolean;
  readonly recurrenceRule: CardReminderSchedule | null;
  /** Text and type of the newest item; the store keeps them up to date. */
  readonly preview: string | null;
  readonly previewType: CardMessageType | null;
  readonly chatSettings: CardChatSettings;
  readonly stickySettings: CardStickySettings;
  readonly hideFromStickyView: boolean;
  readonly hideFromChatView: boolean;
  readonly createdAt: Time;
  readonly updatedAt: Time;
}
