import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CardReminderSchedule } from '#features/cards/core';
import {
  type DeviceCalendar,
  openMemorySql,
  type Preferences,
  PreferencesTable,
  StoredDeviceCalendar,
} from '#platform';
import type { MirroredReminder } from './CalendarMirror';
import { DeviceCalendarMirror } from './DeviceCalendarMirror';

let preferences: Preferences;
let calendar: StoredDeviceCalendar;
let mirror: DeviceCalendarMirror;
beforeEach(async () => {
  preferences = new PreferencesTable(await openMemorySql());
  calendar = new StoredDeviceCalendar(preferences);
  mirror = new DeviceCalendarMirror(calendar, preferences);
  await mirror.ensureAccess(); // What writes has to be fetched before time stands still.
  vi.useFakeTimers({ now: new Date('2027-01-04T08:00') });
});
afterEach(() => vi.useRealTimers());

const nine = new Date('2027-01-04T09:00').getTime();
const dayMillis = 86_400_000;
const milk: MirroredReminder = { key: 'message:c1:i1', at: nine, title: 'Milk', notes: 'Home\nMilk', schedule: null };
const daily: CardReminderSchedule = {
  repeat: 'daily',
  alertMinutesBefore: 0,
  alertMethod: 'alert',
  until: null,
  isAllDay: false,
};

/** What is in the calendar: key and start of each event. */
function events(): readonly (readonly [string, number])[] {
  const entries = [...preferences.entries('device_calendar_event_v1::')];
  return entries.map(([key, { value }]) => [key.split('::')[2] ?? '', JSON.parse(String(value)).start]);
}
const stored = (name: string) => {
  const key = `cards_calendar_${name}::message:c1:i1`;
  return preferences.getTextList(key) ?? preferences.getText(key);
};
async function run<Result>(work: Promise<Result>): Promise<Result> {
  await vi.runAllTimersAsync();
  return work;
}

test('a reminder is stored with its event in the form that all versions read', async () => {
  expect(await run(mirror.scheduleReminder({ ...milk, title: 'Milk | Bread' }))).toBe(true);
  const signature = `${nine}|Milk | Bread|Home\nMilk|`;
  const link = `${nine}|corvelin|message%3Ac1%3Ai1|${encodeURIComponent(signature)}`;
  expect(stored('events_map_v2')).toEqual([link]);
  expect(stored('events_v1')).toEqual(['message:c1:i1']);
  expect(stored('event_v1')).toBe('message:c1:i1');
  expect(stored('id_v1')).toBe('corvelin');
  expect(stored('sync_v1')).toBe(signature);
  const schedule = { ...daily, until: { micros: (nine + dayMillis) * 1000, isUtc: false }, alertMinutesBefore: 15 };
  await run(mirror.scheduleReminder({ ...milk, schedule }));
  expect(stored('sync_v1')).toBe(`${nine}|Milk|Home\nMilk|daily|15|${nine + dayMillis}|point`);
  expect(await run(mirror.removeEvents(milk.key))).toBe(true);
  expect([...preferences.entries('cards_calendar')]).toEqual([]);
  expect(events()).toEqual([]);
});

test('a change moves the event, the same again writes nothing, a deleted one comes back', async () => {
  const write = vi.spyOn(calendar, 'writeEvent');
  await run(mirror.scheduleReminder(milk));
  await run(mirror.scheduleReminder(milk));
  expect(write).toHaveBeenCalledTimes(1);
  const ten = { ...milk, at: nine + 3_600_000 };
  expect(mirror.isWritten(ten)).toBe(false);
  await run(mirror.scheduleReminder(ten));
  expect(mirror.isWritten(ten)).toBe(true);
  expect(events()).toEqual([[milk.key, ten.at]]);
  await calendar.deleteEvent('corvelin', milk.key);
  await run(mirror.scheduleReminder(ten));
  expect(events()).toEqual([[milk.key, ten.at]]);
});

test('occurrences that were left out or put off are so in the calendar too', async () => {
  const reminder = { ...milk, schedule: daily };
  await run(mirror.scheduleReminder(reminder));
  const tomorrow = nine + dayMillis;
  const later = tomorrow + 1_800_000;
  preferences.setTextList(`cards_calendar_skipped_v1::${milk.key}`, [String(tomorrow), 'not a number']);
  preferences.setTextList(`cards_reminder_history_v1::${milk.key}`, [String(later)]);
  expect(mirror.isWritten(reminder)).toBe(false);
  await run(mirror.scheduleReminder(reminder));
  expect(mirror.isWritten(reminder)).toBe(true);
  expect(events()).toEqual([
    [milk.key, nine],
    [`${milk.key}@${later}`, later],
  ]);
  expect((await calendar.readEvents('corvelin', [milk.key]))[0]?.skipped).toEqual([tomorrow]);
  // Put off once more, to a time at which it comes anyway.
  preferences.setTextList(`cards_reminder_history_v1::${milk.key}`, [String(nine + 2 * dayMillis)]);
  await run(mirror.scheduleReminder(reminder));
  expect(events()).toEqual([[milk.key, nine]]);
});

test('an event for the whole day begins at midnight', async () => {
  await run(mirror.scheduleReminder({ ...milk, schedule: { ...daily, isAllDay: true, alertMinutesBefore: -1 } }));
  expect(events()).toEqual([[milk.key, new Date('2027-01-04T00:00').getTime()]]);
  expect(stored('sync_v1')).toMatch(/\|daily\|-1\|\|allday-v4$/);
});

const refuse = (message: string) => async () => {
  throw new Error(message);
};
const nothing = async () => [];
test.each<[string, Partial<DeviceCalendar>, string]>([
  [
    'without permission',
    { hasPermission: async () => false, askPermission: async () => false },
    'Calendar permission is not granted.',
  ],
  ['without a calendar', { listCalendars: nothing, createCalendar: async () => '' }, 'No writable calendar was found'],
  ['refused', { writeEvent: refuse('Full') }, 'Full'],
  ['without an answer', { writeEvent: async () => '' }, 'empty result'],
  ['not readable afterwards', { readEvents: nothing }, 'cannot be read back'],
])('a new event %s is no event, and says why', async (_, difference, message) => {
  Object.assign(calendar, difference);
  expect(await run(mirror.scheduleReminder(milk))).toBe(false);
  expect(mirror.lastError).toContain(message);
  expect(mirror.isWritten(milk)).toBe(false);
});

test('an event that takes no change is replaced, and both failures are told when that fails too', async () => {
  await run(mirror.scheduleReminder(milk));
  const write = calendar.writeEvent.bind(calendar);
  calendar.writeEvent = async (id, event) => (event.id ? refuse('Locked')() : write(id, event, 'new'));
  const bread = { ...milk, title: 'Bread' };
  expect(await run(mirror.scheduleReminder(bread))).toBe(true);
  expect(events()).toEqual([['new', nine]]);
  expect(stored('events_v1')).toEqual(['new']);
  calendar.writeEvent = async (_, { id }) => refuse(id ? 'Locked' : 'Full')();
  expect(await run(mirror.scheduleReminder(milk))).toBe(false);
  expect(mirror.lastError?.split('\n')).toEqual([expect.stringContaining('Locked'), expect.stringContaining('Full')]);
  expect(mirror.isWritten(bread)).toBe(false); // Nobody knows what is in the calendar now.
});

test('a removal keeps what it could not remove, and goes on there', async () => {
  const links = ['a', 'b', 'c'].map((id, index) => `${nine + index}|corvelin|${id}|`);
  preferences.setTextList(`cards_calendar_events_map_v2::${milk.key}`, [...links, 'x|corvelin|d|', `${nine}||e|`]);
  preferences.setText(`cards_calendar_id_v1::${milk.key}`, 'corvelin');
  preferences.setText(`cards_calendar_event_v1::${milk.key}`, 'old');
  await calendar.createCalendar('Corvelin');
  const event = {
    id: null,
    title: '',
    notes: '',
    start: nine,
    end: nine,
    isAllDay: false,
    recurrence: null,
    signature: '',
  };
  for (const id of ['a', 'b', 'c', 'old'])
    await calendar.writeEvent('corvelin', { ...event, alertMinutesBefore: 0 }, id);
  const remove = calendar.deleteEvent.bind(calendar);
  calendar.deleteEvent = async (id, eventId) => eventId !== 'b' && remove(id, eventId);
  expect(await run(mirror.removeEvents(milk.key))).toBe(false);
  expect(mirror.lastError).toContain('still');
  expect(stored('events_map_v2')).toEqual([links[1]]);
  expect([stored('events_v1'), stored('event_v1')]).toEqual([['b'], 'b']);
  expect(mirror.writtenKeys()).toEqual([milk.key]);
  calendar.deleteEvent = remove;
  expect(await run(mirror.removeEvents(milk.key))).toBe(true);
  expect(mirror.writtenKeys()).toEqual([]);
});
