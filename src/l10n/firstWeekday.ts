import type { AppLocale } from './AppLocale';
import { shownLocale } from './shownTexts';

/** Where weeks do not begin on Sunday. Not every browser knows these days. */
const firstWeekdays: Partial<Record<AppLocale, number>> = { ar: 6, de: 1, es: 1, fr: 1, vi: 1, 'zh-Hans': 1 };

/** The day with which the calendars of the shown language begin their weeks, counted from Sunday as 0. */
export function firstWeekday(): number {
  return firstWeekdays[shownLocale.value] ?? 0;
}
