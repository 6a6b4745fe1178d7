import { expect, test, vi } from 'vitest';
import { openTestCardStore, type StoredReminder } from '#features/cards/core';
import { dayMillis, Time } from '#platform';
import { removeReminder } from './removeReminder';
import type { ScheduleServices } from './ScheduleState';

const rule = { alertMinutesBefore: 0, alertMethod: 'alert', until: null, isAllDay: false } as const;

test.each([
  ['never', true],
  ['daily', 'all'],
  ['daily', 'thisAndFuture'],
] as const)(
  'a reminder goes after a question, unless another phone has set it anew: %s, %s',
  async (repeat, answer) => {
    vi.stubGlobal('window', globalThis);
    for (const isChanged of [false, true]) {
      const { store, cards, clock, preferences } = await openTestCardStore();
      const reminder = { reminderAt: clock.now(), reminderToAlarm: true, recurrenceRule: { repeat, ...rule } };
      const { id } = store.createThread({ title: 'Dentist', ...reminder });
      const push = async () => {
        const reminderAt = Time.fromDate(new Date(Time.toMillis(clock.now()) + 7 * dayMillis));
        if (isChanged) store.changeThread(id, { reminderAt });
        return answer;
      };
      const clear = vi.fn(async () => 'cleared' as const);
      const reminders = { clearReminder: clear, endRecurringReminderAt: clear, removeOccurrence: clear };
      const services = {
        cards,
        clock,
        preferences,
        reminders,
        calendar: {},
        navigator: { push },
      } as unknown as ScheduleServices;
      const [stored] = store.loadReminders() as [StoredReminder];
      await removeReminder(services, { kind: 'threadReminder', reminder: stored, at: Time.toMillis(clock.now()) });
      expect(clear).toHaveBeenCalledTimes(isChanged ? 0 : 1);
    }
  },
);
