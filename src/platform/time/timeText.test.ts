import { afterAll, beforeAll, expect, test } from 'vitest';
import { formatTime, parseJsonDateTime, parseTime } from './timeText';

const zoneBefore = process.env.TZ;
beforeAll(() => {
  process.env.TZ = 'Asia/Shanghai';
});
afterAll(() => {
  if (zoneBefore === undefined) delete process.env.TZ;
  else process.env.TZ = zoneBefore;
});

test.each([
  ['2024-03-05T14:07:09.120', Date.UTC(2024, 2, 5, 6, 7, 9, 120) * 1000, false],
  ['2024-03-05T06:07:09.120005Z', Date.UTC(2024, 2, 5, 6, 7, 9, 120) * 1000 + 5, true],
  ['2024-03-05T06:07:09.000005Z', Date.UTC(2024, 2, 5, 6, 7, 9) * 1000 + 5, true],
  ['1969-12-31T23:59:59.999999Z', -1, true],
  ['0044-03-15T00:00:00.000Z', new Date('0044-03-15T00:00:00Z').getTime() * 1000, true],
  ['+012024-01-01T00:00:00.000Z', Date.UTC(12024, 0) * 1000, true],
])('%s is written and read back to the microsecond', (text, micros, isUtc) => {
  expect(formatTime({ micros, isUtc })).toBe(text);
  expect(parseTime(text)).toEqual({ micros, isUtc });
});

test.each([
  ['2024-03-05', '2024-03-05T00:00:00.000'],
  ['2024-03-05 14:07', '2024-03-05T14:07:00.000'],
  ['2024-03-05T14:07:09.1234567', '2024-03-05T14:07:09.123456'],
  ['2024-03-05T14:07:09+08:00', '2024-03-05T06:07:09.000Z'],
  ['2024-03-05T00:30:00-0330', '2024-03-05T04:00:00.000Z'],
  ['  2024-03-05T14:07:09.120  ', '2024-03-05T14:07:09.120'],
])('%s is read as %s', (text, expected) => {
  const time = parseJsonDateTime(text);
  expect(time && formatTime(time)).toBe(expected);
});

test.each([
  12,
  '12',
  '   ',
  'yesterday',
  null,
  undefined,
  {},
  true,
  '2024-02-30',
  '2024-13-01',
  '2024-03-05T24:01',
  '2024-03-05T',
  '2024-3-5',
  '2024-03-05Z',
])('%j is no time', (value) => {
  expect(parseJsonDateTime(value)).toBeNull();
});
