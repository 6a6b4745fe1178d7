import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cardsBlobRelativePath } from '#features/cards/core';
import { RemoteFailure, type RemoteFailureKind } from '../remote/SyncRemote';
import { TestSyncDevice } from '../testing/TestSyncDevice';
import { TestSyncServer } from '../testing/TestSyncServer';
import { SyncSchedule } from './SyncSchedule';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

/** A phone whose app stays open, and another one that writes to the same server. */
async function openPhone() {
  const server = new TestSyncServer();
  const [phone, tablet] = [await TestSyncDevice.open(0, server), await TestSyncDevice.open(1, server)];
  server.now = () => new Date(phone.clock.nowMicros() / 1000);
  for (const device of [phone, tablet, phone]) await device.sync();
  const schedule = new SyncSchedule(phone.coordinator, phone.clock, phone.store.exchange, () => true);
  schedule.start(true);
  /** Gives how many requests the phone made meanwhile. */
  const pass = async (minutes: number) => {
    const before = server.requests.length;
    for (let seconds = 0; seconds < minutes * 60; seconds += 5) {
      phone.clock.advance(5);
      await vi.advanceTimersByTimeAsync(5000);
      for (let turn = 0; turn < 5; turn++) await new Promise(setImmediate); // What is packed on the way takes real time.
    }
    return server.requests.length - before;
  };
  const write = async (title: string) => {
    const { hash } = await phone.files.add(new Blob([title]));
    const chatSettings = { stickyBackgroundImagePath: cardsBlobRelativePath(hash) };
    phone.store.changeThread(phone.store.createThread({ title }).id, { chatSettings });
    schedule.noteChange();
  };
  await pass(1);
  return { server, phone, tablet, schedule, pass, write };
}

const failure = (kind: RemoteFailureKind, message: string) => new RemoteFailure(kind, message);

test.each([
  { what: 'a changed password', refused: /./, error: failure('login', 'x failed (401): Unauthorized'), most: 12 },
  {
    what: 'no right to write',
    refused: /^(write|make)/,
    error: failure('login', 'x failed (403): Forbidden'),
    most: 12,
  },
  { what: 'no room', refused: /^write/, error: failure('full', 'x failed (507): Full'), most: 150 },
  { what: 'a wish for a pause', refused: /./, error: failure('later', 'x failed (429): Busy'), most: 6 },
  { what: 'an error of its own', refused: /./, error: failure('other', 'x failed (500): Error'), most: 150 },
  { what: 'a folder that is gone', refused: /./, error: failure('missing', 'x failed (404): Missing'), most: 150 },
  { what: 'silence', refused: /./, error: failure('offline', 'x failed (noServer): None'), most: 150 },
])('a server that answers with $what is told of within a minute, and not asked too often', async (row) => {
  const { server, phone, tablet, schedule, pass, write } = await openPhone();
  server.refuse = (request) => (row.refused.test(request) ? row.error : null);
  if (row.refused.source !== '.') await write('Refused');
  await pass(1);
  expect(phone.status.lastError).toBe(row.error.message);
  await write('Written meanwhile');
  expect(await pass(30)).toBeLessThanOrEqual(row.most);
  expect(phone.status.lastError).toBe(row.error.message);

  server.refuse = () => null;
  await schedule.syncNow().catch(() => pass(6)); // Not even then before the pause is over.
  await phone.coordinator.transfers;
  expect(phone.status.lastError).toBeNull();
  await tablet.sync();
  expect(tablet.shared()).toEqual(phone.shared());
});

test('the first failure is remembered until a whole run went well', async () => {
  const { server, phone, pass } = await openPhone();
  server.refuse = () => failure('offline', 'x failed (network): None');
  await pass(1);
  const { failingSince } = phone.status;
  expect(failingSince).not.toBeNull();
  server.refuse = () => failure('other', 'x failed (500): Error');
  await pass(10);
  expect(phone.status).toMatchObject({ lastError: 'x failed (500): Error', failingSince });
  phone.clock.advance(-86_400); // It had been a day ahead.
  await pass(10);
  expect(phone.status.failingSince?.micros).toBeLessThan(phone.clock.now().micros);
  server.refuse = () => null;
  await pass(10);
  expect(phone.status.failingSince).toBeNull();
});

test('a photo that makes the server ask for a pause says so for its note, too', async () => {
  const { server, phone, pass, write } = await openPhone();
  server.refuse = () => failure('later', 'HEAD failed (429): Busy');
  await write('Holidays');
  await pass(0.1);
  expect(phone.status.lastError).toBe('HEAD failed (429): Busy');
});

test('where answers get lost after writing, ever fewer files are left behind', async () => {
  const { server, phone, pass, write } = await openPhone();
  phone.remote.write = async (...file) => {
    await server.write(...file);
    throw failure('offline', 'x failed (timeout): No answer');
  };
  for (let minutes = 0; minutes < 30; minutes += 3) {
    await write(`After ${minutes} minutes`);
    await pass(3);
  }
  const segments = [...server.files.keys()].filter((path) => path.includes('device 0/segments'));
  expect(segments.length).toBeLessThan(8);
});

test('a weak line on which uploads broke off is noticed within minutes once it is good again', async () => {
  const { server, phone, schedule, pass, write } = await openPhone();
  server.refuse = (request) => (request.startsWith('write') ? failure('offline', 'x failed (timeout): None') : null);
  await write('Written on a weak line');
  for (let taps = 0; taps < 5; taps++) await schedule.syncNow().catch(() => {});
  server.refuse = () => null;
  await pass(12);
  expect(phone.store.exchange.listPendingIds()).toEqual([]);
  expect(phone.status.lastError).toBeNull();
});

test.each([
  ['soon after it', 60, false],
  ['at once where the phone tells that the line is back', 5, true],
])('what was written in a tunnel is sent %s', async (_, seconds, isTold) => {
  const { server, phone, schedule, pass, write } = await openPhone();
  server.refuse = () => failure('offline', 'x failed (network): None');
  for (let minutes = 0; minutes < 30; minutes += 3) {
    await write(`After ${minutes} minutes`);
    await pass(3);
  }
  server.refuse = () => null;
  if (isTold) schedule.noteLine();
  await pass(seconds / 60);
  expect(phone.store.exchange.listPendingIds()).toEqual([]);
  expect(phone.status.lastError).toBeNull();
});

test('a folder that is there again after a while is found soon', async () => {
  const { server, phone, pass, write } = await openPhone();
  server.refuse = () => failure('missing', 'x failed (404): Missing');
  await write('Written meanwhile');
  await pass(60);
  server.refuse = () => null;
  await pass(1);
  expect(phone.store.exchange.listPendingIds()).toEqual([]);
  expect(phone.status.lastError).toBeNull();
});
