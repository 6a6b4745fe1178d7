import { beforeEach, expect, test, vi } from 'vitest';
import { Time } from '#platform';
import { firstWeekday } from './firstWeekday';
import { formatCardListTime } from './formatCardListTime';
import { type DatePattern, formatDate, formatDayAndWeekday } from './formatDate';
import { formatDuration } from './formatDuration';
import { formatFileSize } from './formatFileSize';
import { relativeTimeLabel } from './relativeTimeLabel';
import { showLocale } from './shownTexts';

const at = (text: string) => Time.fromDate(new Date(text));

beforeEach(async () => {
  vi.stubEnv('TZ', 'Europe/Berlin');
  await showLocale('en');
  return () => vi.unstubAllEnvs();
});

test.each([
  ['2024-04-01T14:05', '2024-04-01T14:10', '14:05', '14:05'],
  ['2024-04-01T00:05', '2024-04-01T14:10', '00:05', '00:05'],
  // The clocks went forward that night: only 23 hours lie between the two midnights.
  ['2024-03-31T23:59', '2024-04-01T00:01', 'Yesterday 23:59', 'Yesterday'],
  ['2024-04-02T09:00', '2024-04-01T14:10', 'Apr 2', '04-02'],
  ['2023-12-31T09:00', '2024-01-02T14:10', 'Dec 31, 2023', '2023-12-31'],
])('%s seen at %s', (time, now, label, cardLabel) => {
  expect(relativeTimeLabel(at(time), at(now))).toBe(label);
  expect(formatCardListTime(at(time), at(now))).toBe(cardLabel);
});

test.each([
  ['en', 'Sep 3 Tue'],
  ['ja', '9月3日(火)'],
  ['ar', 'الثلاثاء، 3 سبتمبر'],
] as const)('a day in %s', async (locale, shown) => {
  await showLocale(locale);
  expect(formatDayAndWeekday(at('2024-09-03T08:05'))).toBe(shown);
});

test.each([
  ['de', 'yMMMM', 'September 2024'],
  ['ja', 'yMMMM', '2024年9月'],
  ['ar', 'Hm', '08:05'],
  ['zh-Hans', 'MMMdHm', '9月3日 08:05'],
  ['en', 'EEEEE', 'T'],
] as const)('a date in %s as %s', async (locale, pattern: DatePattern, shown) => {
  await showLocale(locale);
  expect(formatDate(at('2024-09-03T08:05'), pattern)).toBe(shown);
});

test('weeks begin as they do in the calendars of the language', async () => {
  const days: number[] = [];
  for (const locale of ['en', 'de', 'ar', 'pt-BR', 'zh-Hans', 'zh-Hant'] as const) {
    await showLocale(locale);
    days.push(firstWeekday());
  }
  expect(days).toEqual([0, 1, 6, 0, 1, 0]);
});

test('sizes and durations', () => {
  expect([0, 512, 1536, 20 * 1024 ** 2, 2048 * 1024 ** 3].map(formatFileSize)).toEqual([
    '0 B',
    '512 B',
    '1.5 KB',
    '20 MB',
    '2048 GB',
  ]);
  expect([59, 725, 3600].map(formatDuration)).toEqual(['0:59', '12:05', '1:00:00']);
});
