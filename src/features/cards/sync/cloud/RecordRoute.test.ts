import { expect, test } from 'vitest';
import { cardsBlobRelativePath, newCardMessage } from '#features/cards/core';
import { describeSyncIssue } from '../pages/syncSummary';
import { openTestCloudDevices, titlesOn } from '../testing/openTestCloudDevices';
import type { TestSyncDevice } from '../testing/TestSyncDevice';

const editFirst = (device: TestSyncDevice, title: string) =>
  device.store.changeThread(device.store.loadThreads()[0]?.id ?? '', { title });

test('450 changes go out as 200, 200 and 50 records, with their photos, and reach the other device', async () => {
  const { devices } = await openTestCloudDevices(2);
  const [phone, tablet] = devices;
  await phone.sync();
  await tablet.sync();
  const { hash } = await phone.files.add(new Blob(['a photo']));
  for (let number = 0; number < 450; number++) phone.store.createThread({ title: `Note ${number}` });
  const chatSettings = { stickyBackgroundImagePath: cardsBlobRelativePath(hash) };
  phone.store.changeThread(phone.store.loadThreads()[0]?.id ?? '', { chatSettings });
  phone.shell.sentCounts.length = 0;
  await phone.sync({ pulls: false });
  expect(phone.shell.sentCounts).toEqual([200, 200, 50]);
  expect(phone.store.exchange.listPendingIds()).toEqual([]);
  expect(await tablet.sync()).toBe(true);
  expect(tablet.shared()).toEqual(phone.shared());
  expect(await (await tablet.files.read(hash))?.text()).toBe('a photo');
  expect(await tablet.coordinator.isRunDue(), 'what this device knows').toBe(false);
});

test.each([
  ['the later one, at once', 1, 'From the phone', [1, 1]],
  ['not the earlier one', -600, 'From the tablet', [1]],
])('of two changes to one note the cloud keeps %s', async (_, seconds, title, sentCounts) => {
  const { devices } = await openTestCloudDevices(2);
  const [phone, tablet] = devices;
  phone.store.createThread({ title: 'Shopping' });
  for (const device of devices) await device.sync();
  for (const device of devices) device.clock.advance(1000);
  phone.clock.advance(seconds + 30);
  editFirst(phone, 'From the phone');
  editFirst(tablet, 'From the tablet');
  await tablet.sync({ pulls: false });
  phone.shell.sentCounts.length = 0;
  await phone.sync({ pulls: false });
  expect(phone.shell.sentCounts).toEqual(sentCounts);
  for (const device of devices) await device.sync();
  expect(devices.map(titlesOn)).toEqual([[title], [title]]);
});

test('a change that the cloud keeps refusing to take ends the third run', async () => {
  const { devices } = await openTestCloudDevices(1);
  const [phone] = devices;
  await phone.sync();
  phone.store.createThread({ title: 'Shopping' });
  phone.shell.failAfter(0, 'halfWritten');
  await phone.sync();
  await phone.sync();
  await expect(phone.sync()).rejects.toThrow('deferred for 1 pending operation(s) after 3 sync cycle(s)');
  phone.shell.heal();
  await expect(phone.sync(), 'a pause').rejects.toThrow('pause');
  phone.clock.advance(6 * 60);
  await phone.sync();
  expect(phone.store.exchange.listPendingIds()).toEqual([]);
});

test('without an account there the cloud is left alone for a day, unless the user asks', async () => {
  const { devices } = await openTestCloudDevices(1);
  const [phone] = devices;
  phone.shell.accountId = null;
  await expect(phone.sync()).rejects.toThrow('ck_account_unavailable');
  phone.shell.accountId = 'anna';
  phone.clock.advance(23 * 3600);
  phone.shell.calls.length = 0;
  await expect(phone.sync()).rejects.toThrow('pause');
  expect(phone.shell.calls).toEqual([]);
  await phone.sync({ reason: 'my_page_manual' });
  await phone.sync();
});

test('a full cloud says what to do', async () => {
  const { cloud, devices } = await openTestCloudDevices(2);
  const [phone] = devices;
  await phone.sync();
  cloud.isFull = true;
  phone.store.createThread({ title: 'Shopping' });
  await expect(phone.sync()).rejects.toThrow('[ck_quota_exceeded]');
  expect(describeSyncIssue(phone.status.lastError ?? '')).toMatch(/^Your iCloud storage is full. Free up space/);
});

test.each([
  ['the middle of a file', '', 'uploading', 0.5, 0.5],
  ['more than there is', '', 'uploading', 1.7, 1],
  ['another way to write the file', ' ', 'uploading', 0.5, 0.5],
  ['another file', 'a', 'uploading', 0.5, null],
  ['the other direction', '', 'downloading', 0.5, null],
  ['no number', '', 'uploading', '0.5', null],
])('the shell tells of %s on its way', async (_, prefix, direction, fraction, shown) => {
  const { devices } = await openTestCloudDevices(1);
  const [phone] = devices;
  const { hash } = await phone.files.add(new Blob(['a photo']));
  const chatSettings = { stickyBackgroundImagePath: cardsBlobRelativePath(hash) };
  phone.store.changeThread(phone.store.createThread({ title: 'Trip' }).id, { chatSettings });
  const parts: unknown[] = [];
  phone.shell.onCall = () => {
    if (phone.shell.calls.at(-1) !== 'uploadBlob') return;
    phone.coordinator.notePart({ direction, sha256Hex: prefix + hash.toUpperCase(), fraction });
    parts.push(phone.transferState.batches[0]?.fraction);
  };
  await phone.sync();
  expect(parts).toEqual([shown]);
});

test.each([
  ['sorted entries', false],
  ['ticked ones and one that was moved later', true],
])('words outlive the deletion of their note that were still on their way behind many %s', async (_, isTicked) => {
  const { devices } = await openTestCloudDevices(2, { backend: 'cloudKitNative' });
  const [writer, deleter] = devices;
  const [list = '', long = ''] = ['List', 'Long list'].map((title) => writer.store.createThread({ title }).id);
  const newItem = (threadId: string, content: string) => newCardMessage({ threadId, content }, writer.clock.now());
  const added = Array.from({ length: 250 }, () => newItem(long, 'Tea'));
  writer.store.editMessages(long, { added });
  for (const device of [writer, deleter, writer]) await device.sync();

  writer.clock.advance(60);
  const changed = added.map(({ id }, place) => ({
    id,
    patch: isTicked ? { isCompleted: true } : { sortIndex: -place },
  }));
  writer.store.editMessages(long, { changed });
  writer.store.addMessage(newItem(list, 'Bread'));
  if (isTicked) writer.store.moveMessage(long, added[0]?.id ?? '', writer.store.createThread({ title: 'New' }).id, {});
  const { sentCounts, calls } = writer.shell;
  const before = sentCounts.length;
  writer.shell.onCall = () => {
    if (sentCounts.length > before && calls.at(-1) === 'sendChanges') writer.shell.failAfter(0, 'offline');
  };
  await writer.sync().catch(() => {});
  writer.shell.onCall = () => {};
  writer.shell.heal();
  deleter.clock.advance(60);
  await deleter.sync();
  expect(deleter.store.loadMessages(list)).toEqual([]);
  deleter.store.trashThreads([list]);
  deleter.store.deleteThreadsForEver([list]);
  for (let round = 0; round < 3; round++) {
    for (const device of devices) {
      device.clock.advance(600);
      await device.sync();
    }
  }
  for (const { store } of devices) expect(store.loadMessages(list)).toMatchObject([{ content: 'Bread' }]);
});
