import {
  type CardReminder,
  type ReminderList,
  readReminderLists,
  reminderPreferenceKey,
  type StoredReminder,
} from '#features/cards/core';
import { notificationId, type Preferences, Time } from '#platform';
import { keyOfStored } from './ReminderTarget';
import { isRepeating } from './reminderOccurrences';
import type { ChangedOccurrences } from './ringTimes';

interface AlarmQueueEntry {
  /** Of its notification. */
  readonly id: number;
  readonly at: number;
}

/** What this device keeps beside the reminders themselves. Writes only what differs. */
export class ReminderLists {
  /** With lists that were read before, it reads no others. */
  constructor(
    private readonly preferences: Preferences,
    private readonly known: Map<string, readonly string[]> | null = null,
  ) {}

  /** Those of all reminders at once, which is much faster than one after the other. */
  static readAll(preferences: Preferences): ReminderLists {
    return new ReminderLists(preferences, readReminderLists(preferences));
  }

  /** Reminders with notifications to come; only of those lists that were read before. */
  queuedKeys(): readonly string[] {
    const prefix = reminderPreferenceKey('alarmQueue', '');
    const names = [...(this.known ?? [])].filter(([name, texts]) => name.startsWith(prefix) && texts.length > 0);
    return names.map(([name]) => name.slice(prefix.length));
  }

  /** Earliest first, as all lists here. */
  queue(key: string): readonly AlarmQueueEntry[] {
    const entries = this.read('alarmQueue', key).map((text) => /^(\d+)@(\d+)$/.exec(text));
    return entries
      .filter((match) => match !== null)
      .map(([, id, at]) => ({ id: Number(id), at: Number(at) }))
      .sort((a, b) => a.at - b.at);
  }

  /** The id of the notification at one of the reminder's times. */
  idAt(key: string, at: number): number {
    return this.queue(key).find((entry) => entry.at === at)?.id ?? notificationId(key, at, new Set());
  }

  /** Times that stood in the queue keep their notifications. */
  setQueue(key: string, times: readonly number[]): readonly AlarmQueueEntry[] {
    const ids = new Map(this.queue(key).map(({ id, at }) => [at, id]));
    const taken = new Set(ids.values());
    const entries = times.map((at) => {
      const id = ids.get(at) ?? notificationId(key, at, taken);
      taken.add(id);
      return { id, at };
    });
    this.write(
      'alarmQueue',
      key,
      entries.map(({ id, at }) => `${id}@${at}`),
    );
    return entries;
  }

  times(list: 'history' | 'skipped', key: string): readonly number[] {
    const times = this.read(list, key).filter((text) => /^\d+$/.test(text));
    return times.map(Number).sort((a, b) => a - b);
  }

  setTimes(list: 'history' | 'skipped', key: string, times: Iterable<number>): void {
    const sorted = [...new Set(times)].sort((a, b) => a - b);
    this.write(list, key, sorted.map(String));
  }

  /** A time to come in the history is one to which an occurrence was put off, if any was left out for it. */
  changedOccurrences(key: string): ChangedOccurrences {
    const skipped = new Set(this.times('skipped', key));
    return { skipped, snoozed: skipped.size > 0 ? this.times('history', key) : [] };
  }

  changedOccurrencesOf(reminder: StoredReminder): ChangedOccurrences {
    return this.changedOccurrencesAt(keyOfStored(reminder), reminder);
  }

  /** A reminder that comes only once moves instead. Where its time is left out, it rang before a journey. */
  changedOccurrencesAt(key: string, reminder: CardReminder): ChangedOccurrences {
    const changed = this.changedOccurrences(key);
    const isOwnTimeLeftOut = reminder.reminderAt !== null && changed.skipped.has(Time.toMillis(reminder.reminderAt));
    return isRepeating(reminder) || isOwnTimeLeftOut ? changed : { ...changed, snoozed: [] };
  }

  private read(list: ReminderList, key: string): readonly string[] {
    const name = reminderPreferenceKey(list, key);
    return (this.known ? this.known.get(name) : this.preferences.getTextList(name)) ?? [];
  }

  private write(list: ReminderList, key: string, texts: readonly string[]): void {
    if (this.read(list, key).join() === texts.join()) return;
    const name = reminderPreferenceKey(list, key);
    this.known?.set(name, texts);
    if (texts.length > 0) this.preferences.setTextList(name, texts);
    else this.preferences.remove(name);
  }
}
