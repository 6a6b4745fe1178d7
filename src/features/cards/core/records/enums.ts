/** The members of a stored enumeration, and the way back from a stored name. */
interface Enumeration<T extends string> {
  readonly values: readonly T[];
  /** The member of exactly this name, else the fallback. */
  decode(name: string | null, fallback: T): T;
  /** The member of exactly this name, else null. */
  find(name: string | null): T | null;
}

function enumeration<const T extends string>(values: readonly T[]): Enumeration<T> {
  const find = (name: string | null) => values.find((value) => value === name) ?? null;
  return { values, find, decode: (name, fallback) => find(name) ?? fallback };
}

export const CardThreadKind = enumeration(['normal', 'checklist']);
export type CardThreadKind = (typeof CardThreadKind.values)[number];

export const CardMessageType = enumeration(['idea', 'todo', 'media']);
export type CardMessageType = (typeof CardMessageType.values)[number];

export const CardMessageAuthor = enumeration(['sender', 'receiver']);
export type CardMessageAuthor = (typeof CardMessageAuthor.values)[number];

export const CardMessagePriority = enumeration(['none', 'low', 'medium', 'high']);
export type CardMessagePriority = (typeof CardMessagePriority.values)[number];

/** The order in which lists show priorities. */
export const prioritiesFromHighest: readonly CardMessagePriority[] = ['high', 'medium', 'low', 'none'];

export const CardMessageContentType = enumeration(['text', 'voice', 'image', 'video', 'location', 'link', 'file']);
export type CardMessageContentType = (typeof CardMessageContentType.values)[number];

export const CardChatAvatarAlignment = enumeration(['top', 'center', 'bottom']);
export type CardChatAvatarAlignment = (typeof CardChatAvatarAlignment.values)[number];

export const ReminderRepeat = enumeration(['never', 'daily', 'weekly', 'biweekly', 'monthly', 'yearly']);
export type ReminderRepeat = (typeof ReminderRepeat.values)[number];

export const ReminderAlertMethod = enumeration(['platformDefault', 'alert', 'alarm']);
export type ReminderAlertMethod = (typeof ReminderAlertMethod.values)[number];

export const CardsOverviewOrderKind = enumeration(['sticky', 'stickyLinear', 'chats']);
export type CardsOverviewOrderKind = (typeof CardsOverviewOrderKind.values)[number];

export const CardsSyncEntityType = enumeration(['thread', 'message', 'template', 'overviewOrder']);
export type CardsSyncEntityType = (typeof CardsSyncEntityType.values)[number];

export const CardsSyncOperationAction = enumeration(['upsert', 'delete']);
export type CardsSyncOperationAction = (typeof CardsSyncOperationAction.values)[number];
