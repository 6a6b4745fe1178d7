import { expect, test } from 'vitest';
import { parseTime } from '#platform';
import { cardTimeLabel } from './cardTimeLabel';

test.each([
  ['at home', '2026-12-31T19:03', '19:03'],
  ['in Tokyo, where it is tomorrow', '2027-01-01T05:03', '05:03'],
  ['with a clock that was ahead', '2027-02-09T05:03', '2027-02-09'],
])('a card written %s', (_, text, label) => {
  const [updatedAt, now] = [parseTime(text), parseTime('2026-12-31T20:10')];
  if (!updatedAt || !now) throw new Error('No time');
  expect(cardTimeLabel({ updatedAt }, now)).toBe(label);
});
