/*
 * Checks grouping and labels with a fixed present of 5 March 2026, 10:00, and cards given out of
 * order, so the order of the sections has to come from the sorting.
 */
import { expect, test } from 'vitest';
import { openTestCardStore } from '#features/cards/core';
import { Time } from '#platform';
import { groupArchivedCardsByDate } from './groupArchivedCardsByDate';

/**
 * A date and time without a zone is read as local time, so the midnights hold wherever the test
 * runs.
 */
const at = (text: string) => Time.fromDate(new Date(text));

test('archived cards stand under the day or the month of their last change', async () => {
  const { store } = await openTestCardStore();
  const changes = [
    ['last month', '2026-02-28T12:00'],
    ['a clock that was ahead', '2026-04-01T08:00'],
    ['just after midnight', '2026-03-05T00:00:01'],
    ['a year before', '2025-12-31T12:00'],
    ['just before midnight', '2026-03-04T23:59:59'],
    ['two days ago', '2026-03-03T23:00'],
    ['in the evening', '2026-03-05T22:00'],
  ] as const;
  const threads = changes.map(([title, time]) => store.createThread({ title, updatedAt: at(time) }));
  const groups = groupArchivedCardsByDate(threads, at('2026-03-05T10:00'));
  // Days count, not hours: 22:00 lies after the given present but is still today. April lies
  // ahead, is neither today nor yesterday, and so gets its month, above March.
  expect(groups.map(({ label, threads }) => [label, ...threads.map(({ title }) => title)])).toEqual([
    ['Today', 'just after midnight', 'in the evening'],
    ['Yesterday', 'just before midnight'],
    ['April 2026', 'a clock that was ahead'],
    ['March 2026', 'two days ago'],
    ['February 2026', 'last month'],
    ['December 2025', 'a year before'],
  ]);
});
