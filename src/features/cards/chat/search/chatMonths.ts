import type { ConversationDay } from '#features/cards/core';
import { Time } from '#platform';

/** One month of a conversation: its first day, and the first message of each day on which something was said. */
interface ChatMonth {
  readonly month: Time;
  readonly messageIds: ReadonlyMap<number, string>;
}

/** Every month from the first message to now, or to a message that is dated later. */
export function chatMonths(days: readonly ConversationDay[], now: Time): readonly ChatMonth[] {
  const months = new Map<number, Map<number, string>>();
  const dates = days.map(({ firstMessageAt }) => Time.toDate(firstMessageAt));
  days.forEach(({ firstMessageId }, index) => {
    const date = dates[index] ?? new Date();
    const month = months.get(monthNumber(date)) ?? new Map<number, string>();
    if (!month.has(date.getDate())) month.set(date.getDate(), firstMessageId);
    months.set(monthNumber(date), month);
  });
  const current = monthNumber(Time.toDate(now));
  const first = Math.min(current, ...months.keys());
  const last = Math.max(current, ...months.keys());
  return Array.from({ length: last - first + 1 }, (_, index) => {
    const number = first + index;
    const month = Time.fromDate(new Date(Math.floor(number / 12), number % 12, 1));
    return { month, messageIds: months.get(number) ?? new Map() };
  });
}

function monthNumber(date: Date): number {
  return date.getFullYear() * 12 + date.getMonth();
}
