import type { Preferences } from '#platform';

/** The beginnings of the keys under which this device remembers something of one reminder; the reminder's key follows. */
const prefixes = {
  /** Notifications to come, each as `ID@MILLIS`. */
  alarmQueue: 'cards_alarm_queue_v2::',
  /** Times at which it rang, and those to come that are no occurrences of its rule. */
  history: 'cards_reminder_history_v1::',
  /** Occurrences of its rule that do not come. */
  skipped: 'cards_calendar_skipped_v1::',
} as const;

export type ReminderList = keyof typeof prefixes;

export function threadReminderKey(cardId: string): string {
  return `thread:${cardId}`;
}

export function messageReminderKey(cardId: string, itemId: string): string {
  return `message:${cardId}:${itemId}`;
}

export function reminderPreferenceKey(list: ReminderList, reminderKey: string): string {
  return prefixes[list] + reminderKey;
}

/** All these lists, by preference key. */
export function readReminderLists(preferences: Preferences): Map<string, readonly string[]> {
  const entries = Object.values(prefixes).flatMap((prefix) => [...preferences.entries(prefix)]);
  return new Map(entries.flatMap(([key, { type, value }]) => (type === 'textList' ? [[key, value] as const] : [])));
}

export function forgetReminder(preferences: Preferences, reminderKey: string): void {
  for (const prefix of Object.values(prefixes)) removeIfThere(preferences, prefix + reminderKey);
}

/** An item that goes to another card takes along what the user changed about single occurrences. */
export function moveReminder(preferences: Preferences, from: string, to: string): void {
  for (const prefix of Object.values(prefixes)) {
    const list = preferences.getTextList(prefix + from);
    if (list) preferences.setTextList(prefix + to, list);
  }
  forgetReminder(preferences, from);
}

export function forgetRemindersOfCard(preferences: Preferences, cardId: string): void {
  forgetReminder(preferences, threadReminderKey(cardId));
  for (const prefix of Object.values(prefixes)) {
    for (const key of preferences.entries(prefix + messageReminderKey(cardId, '')).keys()) preferences.remove(key);
  }
}

/** Not where their events are in the calendar: who removes those needs to know. */
export function forgetAllReminders(preferences: Preferences): void {
  for (const prefix of Object.values(prefixes)) {
    for (const key of preferences.entries(prefix).keys()) preferences.remove(key);
  }
}

function removeIfThere(preferences: Preferences, key: string): void {
  if (preferences.has(key)) preferences.remove(key);
}
