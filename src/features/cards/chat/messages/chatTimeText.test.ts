import { expect, test } from 'vitest';
import { Time } from '#platform';
import { chatTimeText, hasTimeChip } from './chatTimeText';

const at = (text: string) => Time.fromDate(new Date(text));

test.each([
  ['2025-03-05T09:00:00', '09:00'],
  ['2025-03-04T23:59:00', 'Yesterday 23:59'],
  ['2025-03-03T08:05:00', 'Mar 3 08:05'],
  ['2024-12-31T08:05:00', 'Dec 31, 2024 08:05'],
])('the time of a message from %s', (time, text) => {
  expect(chatTimeText(at(time), at('2025-03-05T10:00:00'))).toBe(text);
});

test.each([
  ['the first message', '09:00:00', null, true],
  ['a message within five minutes', '09:04:59', '2025-03-05T09:00:00', false],
  ['a message after five minutes', '09:05:00', '2025-03-05T09:00:00', true],
  ['the first message of a day', '00:00:01', '2025-03-04T23:59:59', true],
])('%s', (_, time, before, expected) => {
  expect(hasTimeChip(at(`2025-03-05T${time}`), before === null ? null : at(before))).toBe(expected);
});
