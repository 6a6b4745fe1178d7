/*
 * Sorts cards into sections by giving each one a numeric rank, collecting equal ranks in a map and
 * putting the highest first. The label is made from the rank, or for a month from the first card
 * in it. Within a section the cards keep the order they came in.
 */
import type { CardThread } from '#features/cards/core';
import { formatDate, texts } from '#l10n';
import { daysBetween, Time } from '#platform';

interface CardsArchiveGroup {
  readonly label: string;
  readonly threads: readonly CardThread[];
}

/**
 * Both must outrank every month number. Each rank is one key of the map, so the sorting never
 * subtracts infinity from itself.
 */
const today = Number.POSITIVE_INFINITY;
const yesterday = Number.MAX_SAFE_INTEGER;

/** Today, yesterday, then the months from the newest on. */
export function groupArchivedCardsByDate(threads: readonly CardThread[], now: Time): readonly CardsArchiveGroup[] {
  const groups = new Map<number, CardThread[]>();
  for (const thread of threads) {
    const rank = rankOf(thread.updatedAt, now);
    const members = groups.get(rank);
    if (members) members.push(thread);
    else groups.set(rank, [thread]);
  }
  return [...groups]
    .sort(([a], [b]) => b - a)
    .map(([rank, members]) => ({ label: labelOf(rank, members), threads: members }));
}

function rankOf(time: Time, now: Time): number {
  const days = daysBetween(time, now);
  if (days === 0) return today;
  if (days === 1) return yesterday;
  const date = Time.toDate(time);
  // Months since year 0: December 2025 is 24311 and January 2026 is 24312, so the order holds
  // across years.
  return date.getFullYear() * 12 + date.getMonth();
}

function labelOf(rank: number, [first]: readonly CardThread[]): string {
  if (rank === today) return texts.value.dateToday;
  if (rank === yesterday) return texts.value.dateYesterday;
  return first ? formatDate(first.updatedAt, 'yMMMM') : '';
}
