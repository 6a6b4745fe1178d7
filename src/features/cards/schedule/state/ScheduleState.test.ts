import { signal } from '@preact/signals';
import { afterEach, expect, test, vi } from 'vitest';
import { openTestCardStore } from '#features/cards/core';
import { ReminderStore } from '#features/cards/reminders/store';
import { asRemote, SystemClock } from '#platform';
import { type ScheduleServices, ScheduleState } from './ScheduleState';

afterEach(() => vi.useRealTimers());

test('the store is read for another month only when its neighbours are unknown, and after the pages have come to rest', async () => {
  const { store, sql, preferences, changes } = await openTestCardStore();
  vi.useFakeTimers({ now: new Date('2026-03-05T12:00') });
  const clock = new SystemClock();
  const reminderStore = asRemote(new ReminderStore(sql, store, preferences, clock));
  const read = vi.spyOn(reminderStore, 'loadSchedule');
  const state = new ScheduleState({ reminderStore, preferences, changes, clock } as unknown as ScheduleServices);
  const stop = state.start(signal(true));
  await vi.advanceTimersByTimeAsync(1000);
  state.stepMonth(1);
  await vi.advanceTimersByTimeAsync(1000);
  expect(read).toHaveBeenCalledTimes(1);
  state.stepMonth(1);
  await vi.advanceTimersByTimeAsync(300);
  expect(read).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(1000);
  expect(read).toHaveBeenCalledTimes(2);
  state.showMonth({ ...clock.now(), micros: Date.parse('2030-01-01T12:00') * 1000 });
  expect(read, 'a month that nothing is known of comes at once').toHaveBeenCalledTimes(3);
  stop();
});
