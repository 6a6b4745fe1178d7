import { afterEach, beforeEach, expect, test } from 'vitest';
import { readSchedule } from '#features/cards/reminders/store';
import { SystemClock } from '#platform';
import { shownReminder } from '../shownReminder';
import { at, TestPhone } from './TestPhone';

const zoneBefore = process.env.TZ;
beforeEach(() => {
  process.env.TZ = 'Europe/Berlin';
});
afterEach(() => {
  if (zoneBefore === undefined) delete process.env.TZ;
  else process.env.TZ = zoneBefore;
});

const texts = ['Once', 'Daily', 'Weekly', 'Monthly'] as const;
const wholeDay = { alertMinutesBefore: 0, alertMethod: 'alert', until: null, isAllDay: true } as const;

/** All that is due on this day at nine in Berlin, and was told there. */
async function leaveBerlin(): Promise<TestPhone> {
  const phone = await TestPhone.start('2026-03-05T08:00');
  await phone.remind('Once', '2026-03-06T09:00');
  for (const repeat of ['daily', 'weekly', 'monthly'] as const) {
    await phone.remind(`${repeat[0]?.toUpperCase()}${repeat.slice(1)}`, '2026-03-06T09:00', { repeat });
  }
  await phone.reminders.setReminder(phone.todo('Holiday'), {
    reminderAt: at('2026-03-06T00:00'),
    toAlarm: false,
    toCalendar: true,
    schedule: { ...wholeDay, repeat: 'never' },
  });
  await phone.waitUntil('2026-03-06T09:31');
  phone.rung.length = 0;
  return phone;
}

async function arrive(phone: TestPhone, zone: string, time: string): Promise<void> {
  phone.close();
  process.env.TZ = zone;
  await phone.reopenAt(time);
}

function noted(phone: TestPhone, text: string): string | undefined {
  return shownReminder({ reminders: phone.reminders, clock: new SystemClock() }, phone.todo(text))?.when;
}

/** Days and hours at which the schedule has it around these days. */
function scheduled(phone: TestPhone, text: string): readonly string[] {
  const [from, to] = ['2026-03-05T00:00', '2026-03-08T00:00'].map((day) => new Date(day).getTime());
  const { things, places, times } = readSchedule(
    phone.store,
    phone.preferences,
    { from: from ?? 0, to: to ?? 0 },
    Date.now(),
  );
  const own = [...times].filter((_, index) => things[places[index] ?? 0]?.reminder.item?.content === text);
  return own.map((time) => `${new Date(time).getDate()} ${new Date(time).toTimeString().slice(0, 5)}`);
}

function overdue(phone: TestPhone): ReadonlySet<string> {
  const { overdue } = readSchedule(phone.store, phone.preferences, { from: 0, to: 0 }, Date.now());
  return new Set(
    overdue.map(({ reminder, at }) => `${reminder.item?.content} ${new Date(at).toTimeString().slice(0, 5)}`),
  );
}

test.each([
  ['Asia/Tokyo', '2026-03-06T18:00', '17:00'],
  ['America/New_York', '2026-03-06T04:30', '03:00'],
  ['America/New_York', '2026-03-06T18:00', '03:00'],
])('in %s at %s all name the same time of what rang before the flight', async (zone, time, rang) => {
  const phone = await leaveBerlin();
  await arrive(phone, zone, time);
  expect(phone.rung).toEqual([]);
  expect(texts.map((text) => noted(phone, text))).toEqual([
    `Today ${rang}`,
    'Tomorrow 09:00',
    'Mar 13 09:00',
    'Apr 6 09:00',
  ]);
  expect(texts.map((text) => scheduled(phone, text))).toEqual([
    [`6 ${rang}`],
    [`6 ${rang}`, '7 09:00'],
    [`6 ${rang}`],
    [`6 ${rang}`],
  ]);
  expect(overdue(phone)).toEqual(new Set(texts.map((text) => `${text} ${rang}`)));
  expect([noted(phone, 'Holiday'), scheduled(phone, 'Holiday')]).toEqual(['Today', ['6 00:00']]);
});

test('what rang does not ring again after the next flight, nor at home', async () => {
  const phone = await leaveBerlin();
  await arrive(phone, 'America/New_York', '2026-03-06T05:00');
  await arrive(phone, 'America/Los_Angeles', '2026-03-06T05:00');
  await phone.waitUntil('2026-03-06T12:00');
  await arrive(phone, 'Europe/Berlin', '2026-03-07T08:00');
  expect(phone.rung).toEqual([]);
  expect(noted(phone, 'Once')).toBe('Yesterday 09:00');
});

test('an occurrence that the user removed does not come in another time zone either', async () => {
  const phone = await leaveBerlin();
  await phone.reminders.removeOccurrence(phone.todo('Daily'), at('2026-03-07T09:00'));
  await arrive(phone, 'America/New_York', '2026-03-06T18:00');
  expect(noted(phone, 'Daily')).toBe('Mar 8 09:00');
});

test('a series that rang for the first time stays overdue where its hour is still to come, until it is skipped', async () => {
  const phone = await TestPhone.start('2026-03-05T08:00');
  await phone.remind('Weekly', '2026-03-06T09:00', { repeat: 'weekly' });
  await phone.waitUntil('2026-03-06T09:31');
  await arrive(phone, 'America/New_York', '2026-03-06T04:30');
  expect([...overdue(phone)]).toEqual(['Weekly 03:00']);
  const [todo] = readSchedule(phone.store, phone.preferences, { from: 0, to: 0 }, Date.now()).overdue;
  if (todo) await phone.reminders.ignoreOverdue(todo, true);
  await phone.waitUntil('2026-03-06T10:00');
  expect([...overdue(phone)]).toEqual([]);
});

test.each([
  ['a whole day', { ...wholeDay, repeat: 'never' }],
  ['a whole day of every week', { ...wholeDay, repeat: 'weekly' }],
  ['15 minutes earlier', { ...wholeDay, repeat: 'weekly', isAllDay: false, alertMinutesBefore: 15 }],
] as const)('the calendar on this device rings once, wherever the user goes: %s', async (_, schedule) => {
  const phone = await TestPhone.start('2026-03-05T08:00');
  const set = (text: string) => {
    const choice = { reminderAt: at('2026-03-06T00:00'), toAlarm: false, toCalendar: true, schedule };
    return phone.reminders.setReminder(phone.todo(text), choice);
  };
  await set('Rang');
  await phone.waitUntil('2026-03-06T00:30');
  await arrive(phone, 'America/New_York', '2026-03-05T20:00');
  expect(phone.shown).toMatchObject([{ body: 'Rang' }]); // It does not ring again, though its day is to come.
  await set('Missed');
  await arrive(phone, 'Asia/Tokyo', '2026-03-06T20:00');
  await phone.waitUntil('2026-03-07T10:00');
  expect(phone.rung.map((text) => text.slice(6))).toEqual([
    schedule.alertMinutesBefore ? '23:45 Rang' : '00:00 Rang',
    '20:00 Missed',
  ]);
});
