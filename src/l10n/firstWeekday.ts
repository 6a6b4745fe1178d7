import { shownLocale } from './shownTexts';

/** The day with which weeks begin, counted from Sunday as 0. */
export function firstWeekday(): number {
  return shownLocale.value === 'zh-Hans' ? 1 : 0;
}
