import { expect, test } from 'vitest';
import { formatTime, Time } from '#platform';
import { chatMonths } from './chatMonths';

const at = (text: string) => Time.fromDate(new Date(`${text}T12:00:00`));
const shape = (days: readonly [string, string][], now: string) => {
  const said = days.map(([date, firstMessageId]) => ({ firstMessageId, firstMessageAt: at(date) }));
  return chatMonths(said, at(now)).map(({ month, messageIds }) => [formatTime(month).slice(0, 7), [...messageIds]]);
};

test.each([
  ['a conversation without messages has this month', [], '2024-02-10', [['2024-02', []]]],
  [
    'months without messages stand between those that have some',
    [
      ['2023-12-31', 'a'],
      ['2024-02-01', 'b'],
      ['2024-02-29', 'c'],
    ],
    '2024-02-10',
    [
      ['2023-12', [[31, 'a']]],
      ['2024-01', []],
      [
        '2024-02',
        [
          [1, 'b'],
          [29, 'c'],
        ],
      ],
    ],
  ],
  [
    'a message dated later than now can be reached',
    [['2024-03-01', 'a']],
    '2024-02-10',
    [
      ['2024-02', []],
      ['2024-03', [[1, 'a']]],
    ],
  ],
] as const)('%s', (_, days, now, expected) => {
  expect(shape(days as never, now)).toEqual(expected);
});
