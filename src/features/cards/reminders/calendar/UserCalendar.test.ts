import { expect, test } from 'vitest';
import { HttpFailure, type HttpTransport, openMemorySql, PreferencesTable } from '#platform';
import { calendarErrorText } from './calendarErrorText';
import { UserCalendar } from './UserCalendar';

async function prepare() {
  const preferences = new PreferencesTable(await openMemorySql());
  const secrets = new Map<string, string>();
  const credentials = {
    read: async (name: string) => secrets.get(name) ?? null,
    write: async (name: string, secret: string) => void secrets.set(name, secret),
    remove: async (name: string) => void secrets.delete(name),
  };
  const open = (http: HttpTransport) => new UserCalendar({ preferences, credentials, http });
  return { preferences, secrets, open };
}

const reply =
  (status: number, headers = {}) =>
  () =>
    new Response(null, { status, headers });
const fail = (kind: HttpFailure['kind']) => () => {
  throw new HttpFailure(kind, 'ECONNREFUSED');
};
test.each([
  ['a wrong password', 'dav.example.org', reply(401, { 'www-authenticate': 'Basic realm="x"' }), 'credentials'],
  ['a login of another kind', 'dav.example.org', reply(401, { 'www-authenticate': 'Digest realm="x"' }), 'Digest'],
  ['no server', 'dav.example.org', fail('network'), 'does not answer'],
  ['a server that is silent', 'dav.example.org', fail('timeout'), 'does not answer'],
  ['no calendars', 'dav.example.org', reply(405), 'no calendars'],
  ['redirects without an end', 'dav.example.org', reply(302, { location: '/again' }), 'circle'],
  ['no address', 'not an address', reply(200), 'no calendars'],
])('with %s the calendar on this device stays, and the user hears why', async (_, address, answer, message) => {
  const { open, secrets } = await prepare();
  const asked: string[] = [];
  const http: HttpTransport = {
    send: async ({ url }) => {
      asked.push(url);
      return answer();
    },
  };
  const calendar = open(http);
  const error = await calendar.connect({ address, user: 'anna', password: 'x' }).catch((reason) => reason);
  expect(calendarErrorText(error)).toContain(message);
  expect(calendar.isPrivate).toBe(true);
  expect(secrets.size).toBe(0);
  for (const url of asked) expect(url).toMatch(/^https:/);
});

test('the account for the notes is suggested, and a server without its password is forgotten', async () => {
  const { preferences, secrets, open } = await prepare();
  preferences.setText('cards_webdav_sync_server_url_v1', 'https://dav.example.org/files');
  preferences.setText('cards_webdav_sync_username_v1', 'anna');
  secrets.set('cards_webdav_sync_password_v1', 'x');
  const calendar = open({ send: async () => reply(500)() });
  const known = { address: 'https://dav.example.org/files', user: 'anna', password: 'x' };
  expect(await calendar.suggestAccount()).toEqual(known);

  preferences.setText('cards_calendar_server_home_v1', 'https://other.example.org/anna/'); // From a backup.
  expect(calendar.isPrivate).toBe(false);
  await calendar.forgetUnknownServer();
  expect(calendar.isPrivate).toBe(true);
});

test('a disconnected server leaves no login, and nothing is deleted there when all notes of this device go', async () => {
  const { preferences, secrets, open } = await prepare();
  const link = 'cards_calendar_event_v1::milk';
  preferences.setText(link, 'e1');
  const calendar = open({ send: async () => reply(500)() });
  calendar.leaveEvents();
  expect(preferences.has(link)).toBe(true); // Those on this device have to go with their reminders.

  preferences.setText('cards_calendar_server_home_v1', 'https://dav.example.org/anna/');
  secrets.set('cards_calendar_server_login_v1', '{"user":"anna","password":"x"}');
  expect(calendar.loginHost).toBe('dav.example.org');
  calendar.leaveEvents();
  expect(preferences.has(link)).toBe(false);
  await calendar.disconnect();
  expect(calendar.loginHost).toBeNull();
  expect(secrets.size).toBe(0);
  expect(await calendar.suggestAccount()).toEqual({ address: '', user: '', password: '' });
});
