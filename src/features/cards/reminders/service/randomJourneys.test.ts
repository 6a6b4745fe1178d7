import fc from 'fast-check';
import { afterEach, expect, test, vi } from 'vitest';
import { hourMillis } from '#platform';
import { at, TestPhone } from './TestPhone';

// `CORVELIN_RANDOM_RUNS=1000 npx vitest run randomJourneys` draws new ones.
const runs = Number(process.env.CORVELIN_RANDOM_RUNS ?? 0);
const random = {
  numRuns: runs || 30,
  seed: Number(process.env.CORVELIN_RANDOM_SEED ?? (runs ? Date.now() % 2 ** 31 : 1)),
};

const zoneBefore = process.env.TZ;
afterEach(() => {
  if (zoneBefore === undefined) delete process.env.TZ;
  else process.env.TZ = zoneBefore;
});

const zones = [
  'Pacific/Honolulu',
  'America/New_York',
  'Europe/Berlin',
  'Asia/Kolkata',
  'Asia/Tokyo',
  'Pacific/Auckland',
];
const days = { never: 0, daily: 1, weekly: 7 } as const;

const reminders = fc.record({
  /** Some days before summer time begins in America, begins in Europe and ends there. */
  start: fc.constantFrom('2026-03-05', '2026-03-27', '2026-10-23'),
  repeat: fc.constantFrom('never', 'daily', 'weekly'),
  kind: fc.constantFrom(
    { hour: '09:00', rings: '09:00', alertMinutesBefore: 0, toCalendar: false, isAllDay: false },
    { hour: '23:30', rings: '23:30', alertMinutesBefore: 0, toCalendar: false, isAllDay: false },
    { hour: '17:00', rings: '16:45', alertMinutesBefore: 15, toCalendar: true, isAllDay: false },
    { hour: '00:00', rings: '00:00', alertMinutesBefore: 0, toCalendar: true, isAllDay: true },
  ),
});
/** The app stays open, or is closed for some hours; its user may fly first or last. The host wakes the phone, or is off. */
const legs = fc.array(
  fc.record({
    hours: fc.integer({ min: 1, max: 40 }),
    zone: fc.constantFrom(null, null, 'open', 'open', ...zones),
    isWoken: fc.boolean(),
    fliesLast: fc.boolean(),
  }),
  { minLength: 4, maxLength: 10 },
);

test('wherever the user goes, each time rings once by the clock on the wall, and what was missed is told once', {
  timeout: 300_000,
}, async () => {
  await fc.assert(
    fc.asyncProperty(reminders, legs, async ({ start, repeat, kind }, journey) => {
      process.env.TZ = 'Europe/Berlin';
      const phone = await TestPhone.start(`${start}T08:10`); // The host knocks some seconds late: no leg ends before that.
      const { hour, rings, toCalendar, ...rest } = kind;
      const dates = Array.from({ length: repeat === 'never' ? 1 : 30 }, (_, count) => {
        const date = new Date(`${start}T12:00Z`);
        date.setUTCDate(date.getUTCDate() + 1 + days[repeat] * count);
        return date.toISOString().slice(0, 10);
      });
      await phone.reminders.setReminder(phone.todo('Milk'), {
        reminderAt: at(`${dates[0]}T${hour}`),
        toAlarm: !toCalendar,
        toCalendar,
        schedule: { ...rest, repeat, alertMethod: 'alert', until: null },
      });
      const listNews = () => {
        const due = dates.filter((date) => new Date(`${date}T${rings}`).getTime() <= Date.now());
        const news = due.slice(told).map((date) => `${date.slice(5)} ${rings} Milk`);
        told = Math.max(told, due.length);
        return news;
      };
      let told = 0;
      for (const { hours, zone, isWoken, fliesLast } of journey) {
        phone.rung.length = 0;
        const until = Date.now() + hours * hourMillis;
        if (zone === 'open') await vi.advanceTimersByTimeAsync(until - Date.now());
        else {
          phone.close();
          if (!fliesLast) process.env.TZ = zone ?? process.env.TZ;
          if (isWoken) await phone.wakeUntil(until);
          else vi.setSystemTime(until);
          if (fliesLast && isWoken) expect(phone.rung.splice(0)).toEqual(listNews());
          process.env.TZ = zone ?? process.env.TZ;
          await phone.open();
        }
        const news = listNews();
        if (zone === 'open') expect(phone.rung).toEqual(news);
        else if (!isWoken || fliesLast) expect(phone.rung).toHaveLength(Math.min(1, news.length));
        else if (zone === null) expect(phone.rung).toEqual(news);
        else {
          expect(phone.rung.length).toBeGreaterThanOrEqual(Math.min(1, news.length));
          expect(phone.rung.length).toBeLessThanOrEqual(news.length);
        }
      }
      phone.close();
      vi.useRealTimers();
    }),
    { ...random, endOnFailure: true },
  );
});
