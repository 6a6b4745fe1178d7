import { daysBetween, Time } from '#platform';
import { lunarYears } from './lunarYears';

interface LunarMonth {
  /** From 1 on; a leap month has the number of the one before. */
  readonly number: number;
  readonly isLeapMonth: boolean;
  /** Days since the first of all. */
  readonly start: number;
  readonly days: number;
}

const firstDay = Time.fromDate(new Date(1900, 0, 31));

const dayNames =
  '初一 初二 初三 初四 初五 初六 初七 初八 初九 初十 十一 十二 十三 十四 十五 十六 十七 十八 十九 二十 ' +
  '廿一 廿二 廿三 廿四 廿五 廿六 廿七 廿八 廿九 三十';
const monthNames = '正 二 三 四 五 六 七 八 九 十 冬 腊';

let months: readonly LunarMonth[] | null = null;

/**
 * What a calendar shows under a day: its name, or that of the month which begins. Null outside the lunar years 1900 to
 * 2100. The calendars of browsers are a day off now and then.
 */
export function lunarDayLabel(date: Time, isTraditional: boolean): string | null {
  months ??= listMonths();
  const place = daysBetween(firstDay, date);
  const month = months.findLast(({ start }) => start <= place);
  if (!month || place >= month.start + month.days) return null;
  if (place > month.start) return dayNames.split(' ')[place - month.start] ?? null;
  const label = `${month.isLeapMonth ? '闰' : ''}${monthNames.split(' ')[month.number - 1]}月`;
  return isTraditional ? label.replace('闰', '閏').replace('腊', '臘') : label;
}

function listMonths(): readonly LunarMonth[] {
  const list: LunarMonth[] = [];
  let start = 0;
  const add = (number: number, isLeapMonth: boolean, isLong: boolean) => {
    const days = isLong ? 30 : 29;
    list.push({ number, isLeapMonth, start, days });
    start += days;
  };
  for (const year of lunarYears) {
    for (let number = 1; number <= 12; number++) {
      add(number, false, (year & (0x10000 >> number)) !== 0);
      if (number === (year & 0xf)) add(number, true, (year & 0x10000) !== 0);
    }
  }
  return list;
}
