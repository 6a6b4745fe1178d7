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

export type CardThreadKind = 'normal' | 'checklist';
export const CardThreadKind: Enumeration<CardThreadKind> = enumeration(['normal', 'checklist']);

export type CardMessageType = 'idea' | 'todo' | 'media';
export const CardMessageType: Enumeration<CardMessageType> = enumeration(['idea', 'todo', 'media']);

export type CardMessageAuthor = 'sender' | 'receiver';
export const CardMessageAuthor: Enumeration<CardMessageAuthor> = enumeration(['sender', 'receiver']);

export type CardMessagePriority = 'none' | 'low' | 'medium' | 'high';
export const CardMessagePriority: Enumeration<CardMessagePriority> = enumeration(['none', 'low', 'medium', 'high']);

/** The order in which lists show priorities. */
export const prioritiesFromHighest: readonly CardMessagePriority[] = ['high', 'medium', 'low', 'none'];

export type CardMessageContentType = 'text' | 'voice' | 'image' | 'video' | 'location' | 'link' | 'file';
export const CardMessageContentType: Enumeration<CardMessageContentType> = enumeration([
  'text',
  'voice',
  'image',
  'video',
  'location',
  'link',
  'file',
]);

export type CardChatAvatarAlignment = 'top' | 'center' | 'bottom';
export const CardChatAvatarAlignment: Enumeration<CardChatAvatarAlignment> = enumeration(['top', 'center', 'bottom']);

export type ReminderRepeat = 'never' | 'daily' | 'weekly' | 'biweekly' | 'monthly' | 'yearly';
export const ReminderRepeat: Enumeration<ReminderRepeat> = enumeration([
  'never',
  'daily',
  'weekly',
  'biweekly',
  'monthly',
  'yearly',
]);

export type ReminderAlertMethod = 'platformDefault' | 'alert' | 'alarm';
export const ReminderAlertMethod: Enumeration<ReminderAlertMethod> = enumeration(['platformDefault', 'alert', 'alarm']);

export type CardsOverviewOrderKind = 'sticky' | 'stickyLinear' | 'chats';
export const CardsOverviewOrderKind: Enumeration<CardsOverviewOrderKind> = enumeration([
  'sticky',
  'stickyLinear',
  'chats',
]);

export type CardsSyncEntityType = 'thread' | 'message' | 'template' | 'overviewOrder';
export const CardsSyncEntityType: Enumeration<CardsSyncEntityType> = enumeration([
  'thread',
  'message',
  'template',
  'overviewOrder',
]);

export type CardsSyncOperationAction = 'upsert' | 'delete';
export const CardsSyncOperationAction: Enumeration<CardsSyncOperationAction> = enumeration(['upsert', 'delete']);
