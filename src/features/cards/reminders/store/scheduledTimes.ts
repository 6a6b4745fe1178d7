import type { CardReminder } from '#features/cards/core';
import { latestOccurrence, reminderOccurrences } from './reminderOccurrences';
import type { ChangedOccurrences } from './ringTimes';

export interface Stretch {
  readonly from: number;
  /** Not part of it any more. */
  readonly to: number;
}

/**
 * When a reminder came and will come within a stretch of time, in ascending order. What has passed is known from the
 * history: a rule that begins in the past would bring times that never were.
 */
export function scheduledTimes(
  reminder: CardReminder,
  { skipped, snoozed }: ChangedOccurrences,
  history: readonly number[],
  { from, to }: Stretch,
  now: number,
): readonly number[] {
  const times = new Set([...history.filter((at) => at <= now), ...snoozed]);
  // Another device may have set it, and this one was closed at its time.
  const latest = latestOccurrence(reminder, now);
  if (latest !== null && !skipped.has(latest)) times.add(latest);
  for (const at of reminderOccurrences(reminder, Math.max(now, from - 1))) {
    if (at >= to) break;
    if (!skipped.has(at)) times.add(at);
  }
  return [...times].filter((at) => at >= from && at < to).sort((a, b) => a - b);
}

/** When it comes after this moment; infinity when it does not. */
export function nextTime(reminder: CardReminder, { skipped, snoozed }: ChangedOccurrences, after: number): number {
  const next = snoozed.find((at) => at > after) ?? Number.POSITIVE_INFINITY;
  for (const at of reminderOccurrences(reminder, after)) {
    if (at >= next) break;
    if (!skipped.has(at)) return at;
  }
  return next;
}
