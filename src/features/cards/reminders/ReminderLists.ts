import { type ReminderList, reminderKeysWith, reminderPreferenceKey } from '#features/cards/core';
import type { Preferences } from '#platform';
import { notificationId } from './notificationId';
import type { ChangedOccurrences } from './ringTimes';

export interface AlarmQueueEntry {
  /** Of its notification. */
  readonly id: number;
  readonly at: number;
}

/** What this device keeps beside the reminders themselves. Writes only what differs. */
export class ReminderLists {
  constructor(private readonly preferences: Preferences) {}

  queuedKeys(): readonly string[] {
    return reminderKeysWith(this.preferences, 'alarmQueue');
  }

  /** Earliest first, as all lists here. */
  queue(key: string): readonly AlarmQueueEntry[] {
    const entries = this.read('alarmQueue', key).map((text) => /^(\d+)@(\d+)$/.exec(text));
    return entries
      .filter((match) => match !== null)
      .map(([, id, at]) => ({ id: Number(id), at: Number(at) }))
      .sort((a, b) => a.at - b.at);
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

  private read(list: ReminderList, key: string): readonly string[] {
    return this.preferences.getTextList(reminderPreferenceKey(list, key)) ?? [];
  }

  private write(list: ReminderList, key: string, texts: readonly string[]): void {
    if (this.read(list, key).join() === texts.join()) return;
    if (texts.length > 0) this.preferences.setTextList(reminderPreferenceKey(list, key), texts);
    else this.preferences.remove(reminderPreferenceKey(list, key));
  }
}
