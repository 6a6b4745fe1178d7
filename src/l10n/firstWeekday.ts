import type { AppLocale } from './AppLocale';
import { shownLocale } from './shownTexts';

const [sunday, monday, saturday] = [0, 1, 6];

/** Not every browser knows these days. */
const firstWeekdays: Readonly<Record<AppLocale, number>> = {
  ar: saturday,
  de: monday,
  en: sunday,
  es: monday,
  fr: monday,
  hi: sunday,
  id: sunday,
  ja: sunday,
  ko: sunday,
  pt: sunday,
  'pt-BR': sunday,
  vi: monday,
  'zh-Hans': monday,
  'zh-Hant': sunday,
};

/** The day with which the calendars of the shown language begin their weeks, counted from Sunday as 0. */
export function firstWeekday(): number {
  return firstWeekdays[shownLocale.value];
}
