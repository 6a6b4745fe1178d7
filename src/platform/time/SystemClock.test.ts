import { afterEach, expect, test, vi } from 'vitest';
import { SystemClock } from './SystemClock';
import { Time } from './Time';

afterEach(() => vi.useRealTimers());

test('ten thousand readings in a row are whole and strictly rising', () => {
  const clock = new SystemClock();
  const start = Date.now();
  const readings = Array.from({ length: 10_000 }, () => clock.nowMicros());
  expect(readings.every((reading, i) => Number.isSafeInteger(reading) && reading > (readings[i - 1] ?? 0))).toBe(true);
  const first = (readings[0] ?? 0) / 1000;
  expect(first >= start && first < Date.now() + 1).toBe(true);
});

test('a clock that is set back keeps versions rising while the time of day follows', () => {
  vi.useFakeTimers({ now: Date.UTC(2024, 2, 5, 12), toFake: ['Date', 'performance'] });
  const clock = new SystemClock();
  const before = clock.nowMicros();
  vi.setSystemTime(Date.UTC(2024, 2, 5, 11));
  expect(clock.nowMicros()).toBeGreaterThan(before);
  expect(Time.toDate(clock.now()).getTime()).toBe(Date.UTC(2024, 2, 5, 11));
});

test('the time is right again after the phone slept', () => {
  vi.useFakeTimers({ now: Date.UTC(2024, 2, 5, 12), toFake: ['Date', 'performance'] });
  const clock = new SystemClock();
  clock.now();
  vi.setSystemTime(Date.UTC(2024, 2, 6, 7)); // Moves the date alone, as sleep does.
  expect(Time.toDate(clock.now()).getTime()).toBe(Date.UTC(2024, 2, 6, 7));
});

test('the clock is never behind the timers of the app, which follow the date', () => {
  vi.useFakeTimers({ now: Date.UTC(2024, 2, 5, 12), toFake: ['Date', 'performance'] });
  const clock = new SystemClock();
  clock.now();
  vi.setSystemTime(Date.now() + 40); // The time that elapsed goes at another pace than the date.
  expect(Time.toDate(clock.now()).getTime()).toBe(Date.now());
});

test('a browser that rounds time still gives moments with every last digit', () => {
  vi.useFakeTimers({ now: Date.UTC(2024, 2, 5, 12), toFake: ['Date', 'performance'] });
  const clock = new SystemClock();
  const digits = Array.from({ length: 200 }, () => {
    vi.advanceTimersByTime(1000);
    return clock.now().micros % 8;
  });
  expect(new Set(digits).size).toBe(8);
});
