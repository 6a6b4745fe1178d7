/*
 * Compares the labels of single days in both scripts, among them the days just inside and outside
 * the covered range.
 */
import { expect, test } from 'vitest';
import { Time } from '#platform';
import { lunarDayLabel } from './lunarDayLabel';

test.each<[day: string, simplified: string | null, traditional?: string]>([
  ['1900-01-30', null],
  ['1900-01-31', '正月'],
  ['2018-11-07', '三十'],
  ['2018-11-08', '十月'],
  ['2023-01-22', '正月'],
  ['2023-03-22', '闰二月', '閏二月'],
  ['2024-01-11', '腊月', '臘月'],
  ['2025-07-25', '闰六月', '閏六月'],
  ['2026-02-17', '正月'],
  ['2026-03-08', '二十'],
  ['2026-03-09', '廿一'],
  ['2027-02-06', '正月'],
  ['2101-01-28', '廿九'],
  ['2101-01-29', null],
])('%s is called %s', (day, simplified, traditional) => {
  // A minute before midnight, so that a late hour must not count as the next day.
  const late = Time.fromDate(new Date(`${day}T23:59`));
  expect([lunarDayLabel(late, false), lunarDayLabel(late, true)]).toEqual([simplified, traditional ?? simplified]);
});
