import { expect, test } from 'vitest';
import { at, TestPhone } from './TestPhone';

test('the calendar on this device rings with its alerts, once where the reminder rings too', async () => {
  const phone = await TestPhone.start('2026-03-05T08:00');
  const schedule = {
    repeat: 'daily',
    alertMinutesBefore: 0,
    alertMethod: 'alert',
    until: null,
    isAllDay: false,
  } as const;
  const choice = { reminderAt: at('2026-03-05T09:00'), toCalendar: true, schedule };
  await phone.reminders.setReminder(phone.todo('Milk'), { ...choice, toAlarm: true });
  const early = { ...choice, toAlarm: false, schedule: { ...schedule, alertMinutesBefore: 15 } };
  await phone.reminders.setReminder(phone.todo('Bread'), early);
  await phone.reminders.removeOccurrence(phone.todo('Bread'), at('2026-03-06T09:00'));
  const tomorrow = [at('2026-03-06T09:00'), at('2026-03-06T09:30')] as const;
  expect(await phone.reminders.snoozeOccurrence(phone.todo('Milk'), ...tomorrow)).toBe('saved');
  await phone.waitUntil('2026-03-07T08:50');
  expect(phone.rung).toEqual(['03-05 08:45 Bread', '03-05 09:00 Milk', '03-06 09:30 Milk', '03-07 08:45 Bread']);
  const written = phone.preferences.entries(`device_calendar_event_v1::corvelin::message:${phone.card.id}:milk`);
  const millis = (time: string) => at(time).micros / 1000;
  expect([...written.values()].map(({ value }) => JSON.parse(String(value)))).toMatchObject([
    { start: millis('2026-03-05T09:00'), recurrence: { skipped: [millis('2026-03-06T09:00')] } },
    { start: millis('2026-03-06T09:30'), recurrence: null },
  ]);
});

test.each([
  ['once, at the chosen time', 0, ['03-06 09:00 Milk']],
  ['a day earlier, too', 1440, ['03-05 09:00 Milk', '03-06 09:00 Milk']],
])('for a whole day the phone rings %s', async (_, alertMinutesBefore, rung) => {
  const phone = await TestPhone.start('2026-03-05T08:00');
  const schedule = { repeat: 'never', alertMinutesBefore, alertMethod: 'alert', until: null, isAllDay: true } as const;
  const choice = { reminderAt: at('2026-03-06T09:00'), toAlarm: true, toCalendar: true, schedule };
  await phone.reminders.setReminder(phone.todo('Milk'), choice);
  await phone.waitUntil('2026-03-07T10:00');
  expect(phone.rung).toEqual(rung);
});

test('events go with their notes, also when all notes are erased at once', async () => {
  const phone = await TestPhone.start('2026-03-05T08:00');
  const choice = { reminderAt: at('2026-03-05T09:00'), toAlarm: true, toCalendar: true, schedule: null };
  await phone.reminders.setReminder(phone.todo('Milk'), choice);
  expect(phone.calendar.writtenKeys()).toHaveLength(1);
  phone.store.eraseAll();
  await phone.waitUntil('2026-03-05T08:01');
  expect(phone.calendar.writtenKeys()).toEqual([]);
  expect([...phone.preferences.entries('device_calendar_event')]).toEqual([]);
});
