import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openMemorySql, PreferencesTable } from '#platform';
import { DeviceCalendarMirror } from './DeviceCalendarMirror';
import { TestCalendarServer } from './TestCalendarServer';
import { UserCalendar } from './UserCalendar';

beforeEach(() => void vi.useFakeTimers({ now: new Date('2027-01-04T08:00') }));
afterEach(() => void vi.useRealTimers());

const milk = { key: 'message:c1:i1', at: Date.parse('2027-01-04T09:00'), title: 'Milk', notes: '', schedule: null };
const bread = { ...milk, title: 'Bread' };

async function connectDevice(server: TestCalendarServer) {
  const secrets = new Map<string, string>();
  const credentials = {
    read: async (name: string) => secrets.get(name) ?? null,
    write: async (name: string, secret: string) => void secrets.set(name, secret),
    remove: async (name: string) => void secrets.delete(name),
  };
  const preferences = new PreferencesTable(await openMemorySql());
  const calendar = new UserCalendar({ preferences, credentials, http: server });
  await calendar.connect({ address: 'dav.example.org', user: 'anna', password: 'x' });
  const choose = async (name: string) => {
    const found = (await calendar.listCalendars()).find((each) => each.name === name);
    if (found) calendar.choose(found);
  };
  return { calendar, preferences, choose, mirror: new DeviceCalendarMirror(calendar, preferences) };
}

test('the devices of a user have one event for a reminder, whichever calendar each of them writes to', async () => {
  const server = new TestCalendarServer(['team', 'personal']);
  const [phone, tablet] = [await connectDevice(server), await connectDevice(server)];
  expect(phone.calendar.target?.name).toBe('team');
  await phone.mirror.scheduleReminder(milk);
  await tablet.choose('personal');
  const [[address = '', text = ''] = []] = server.files;
  server.files.set(address, text.replace('Milk', 'Milk, as the user wrote it there'));
  await tablet.mirror.scheduleReminder(milk);
  expect(server.events()).toEqual(['team: Milk, as the user wrote it there']);

  await phone.choose('personal');
  expect(phone.mirror.isWritten(milk)).toBe(false);
  await phone.mirror.scheduleReminder(milk);
  expect(phone.mirror.isWritten(milk)).toBe(true);
  expect(server.events()).toEqual(['personal: Milk']);
  await tablet.mirror.scheduleReminder(bread);
  expect(server.events()).toEqual(['personal: Bread']);

  await phone.choose('team');
  await phone.mirror.scheduleReminder(bread);
  expect(server.events()).toEqual(['team: Bread']);
  expect(await tablet.mirror.removeEvents(milk.key)).toBe(true);
  expect(server.events()).toEqual([]);
});

test('who connected before calendars could be chosen goes on with the one in use', async () => {
  const server = new TestCalendarServer(['team', 'personal']);
  const { calendar, preferences, choose, mirror } = await connectDevice(server);
  await choose('personal');
  await mirror.scheduleReminder(milk);
  preferences.remove('cards_calendar_server_target_v1');
  await calendar.connect({ address: 'dav.example.org', user: 'anna', password: 'new' });
  expect(calendar.target?.name).toBe('personal');
});
