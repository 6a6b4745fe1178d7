import { beforeEach, expect, test } from 'vitest';
import { type HttpTransport, openMemorySql, type Preferences, PreferencesTable } from '#platform';
import { compareAppVersions } from './AppAnnouncement';
import { AppUpdateChecker } from './AppUpdateChecker';

let preferences: Preferences;
/** What the site answers; null is a phone without a network. */
let answer: string | null;
const http: HttpTransport = {
  send: async () => {
    if (answer === null) throw new Error('No network');
    return new Response(answer);
  },
};
const announce = (latest: string, minSupported = '1.0', others = {}) =>
  JSON.stringify({
    schemaVersion: 1,
    android: { direct: { latest, minSupported, storeUrl: 'https://corvelin.example/get' } },
    ...others,
  });

beforeEach(async () => {
  preferences = new PreferencesTable(await openMemorySql());
});

test.each([
  ['1.4.0', announce('1.6', '1.5'), 'force'],
  ['1.6.0', announce('1.6', '1.5'), 'none'],
  ['1.6.0', announce('1.7.0'), 'recommend'],
  ['unknown', announce('1.7.0', '1.5'), 'none'],
  ['1.6.0', announce('1.7.0', '1.0', { schemaVersion: 2 }), undefined],
  ['1.6.0', announce('1.7.0', 'x'), undefined],
  ['1.6.0', '<html>', undefined],
  ['1.6.0', 'null', undefined],
  ['1.6.0', null, undefined],
] as const)('version %s and the answer %s: %s', async (installed, file, action) => {
  answer = file;
  expect((await new AppUpdateChecker(http, preferences, installed).checkNow())?.action).toBe(action);
});

test('a version is recommended once, and again only when the user asks', async () => {
  const checker = new AppUpdateChecker(http, preferences, '1.6');
  answer = announce('1.7');
  const decision = await checker.checkAtLaunch();
  expect(decision?.action).toBe('recommend');
  if (decision) checker.dismiss(decision);
  expect((await checker.checkAtLaunch())?.action).toBe('none');
  expect((await checker.checkNow())?.action).toBe('recommend');
  answer = announce('1.8');
  expect((await checker.checkAtLaunch())?.action).toBe('recommend');
});

test('without a network the last good answer holds at the start', async () => {
  const checker = new AppUpdateChecker(http, preferences, '1.4');
  answer = announce('1.6', '1.5');
  await checker.checkAtLaunch();
  answer = announce('1.6', '1.0', { schemaVersion: 2 });
  expect((await checker.checkAtLaunch())?.action).toBe('force');
  answer = null;
  expect((await checker.checkAtLaunch())?.action).toBe('force');
  expect(await checker.checkNow()).toBeNull();
});

test.each([
  ['2.1', '2.1.0', 0],
  ['2.1.3.9', '2.1.3', 0],
  ['2.0.0-beta+7', '2', 0],
  ['1.10', '1.9', 1],
  ['2.a', '9', 0],
])('%s beside %s', (a, b, order) => {
  expect(Math.sign(compareAppVersions(a, b))).toBe(order);
});
