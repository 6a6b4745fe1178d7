import { formatDate, texts } from '#l10n';
import { daysBetween, isSameDay, Time } from '#platform';

const pauseMicros = 5 * 60 * 1_000_000;

/** A message gets its time above it when it begins a day or follows a pause. */
export function hasTimeChip(time: Time, before: Time | null): boolean {
  return !before || !isSameDay(before, time) || Math.abs(time.micros - before.micros) >= pauseMicros;
}

export function chatTimeText(time: Time, now: Time): string {
  const clock = formatDate(time, 'Hm');
  const days = daysBetween(time, now);
  if (days === 0) return clock;
  if (days === 1) return texts.value.yesterdayWithTime(clock);
  const isThisYear = Time.toDate(time).getFullYear() === Time.toDate(now).getFullYear();
  return `${formatDate(time, isThisYear ? 'MMMd' : 'yMMMd')} ${clock}`;
}
