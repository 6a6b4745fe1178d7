/*
 * Plays the move from files to records on test devices that share an in-memory cloud. The tests
 * run through a move of three devices, one broken off midway, a change of account, and a sign-out
 * before the move is done. Faults come through the shell's hooks, and the outcome is read from the
 * stored progress, the note titles and the cloud's contents.
 */
import { expect, test } from 'vitest';
import { cardsBlobRelativePath } from '#features/cards/core';
import { PreferencesTable } from '#platform';
import { upgradeNoticeKey } from '../settings/upgradeNoticeKey';
import { openTestCloudDevices, titlesOn } from '../testing/openTestCloudDevices';
import type { TestSyncDevice } from '../testing/TestSyncDevice';
import { CardsNativeMigrationProgress } from './CardsNativeMigrationProgress';

const backendOf = (device: TestSyncDevice) => new PreferencesTable(device.sql).getText('cards_webdav_sync_backend_v1');
const progressOf = (device: TestSyncDevice) => CardsNativeMigrationProgress.load(new PreferencesTable(device.sql));

test.each([['iCloud'], ['cloudKit']] as const)(
  'devices move on from %s by themselves, with all that they and the others had there',
  async (backend) => {
    const { cloud, devices } = await openTestCloudDevices(3, { backend });
    const [phone, tablet, laptop] = devices;
    for (const device of devices) {
      // Without records the devices have to stay where they are; those on the drive get no
      // documents either, so nothing can move yet.
      device.shell.hasRecords = false;
      device.shell.hasDocuments = backend === 'cloudKit';
      device.store.createThread({ title: device.store.exchange.deviceId });
    }
    // Two rounds are needed, as the first device syncs before the others have published.
    for (const device of [...devices, ...devices]) await device.sync();
    expect(titlesOn(laptop)).toEqual(['device 0', 'device 1', 'device 2']);
    expect(backendOf(phone)).toBe(backend);

    // Only the phone has synced since, so the tablet, which moves first, has to find this note in
    // the old place.
    phone.store.createThread({ title: 'Written since' });
    await phone.sync();
    for (const device of [tablet, phone, laptop]) {
      device.shell.hasRecords = true;
      device.shell.hasDocuments = true;
      await device.start();
      await device.sync();
    }
    // Another round brings the devices that moved early what the later ones sent.
    for (const device of devices) await device.sync();
    expect(devices.map(backendOf)).toEqual(['cloudKitNative', 'cloudKitNative', 'cloudKitNative']);
    for (const device of devices)
      expect(titlesOn(device)).toEqual(['Written since', 'device 0', 'device 1', 'device 2']);
    const notice = new PreferencesTable(tablet.sql).getBoolean(upgradeNoticeKey);
    // The notice belongs to leaving the drive; coming from documents it is not set at all.
    expect(notice, 'other devices need the latest app').toBe(backend === 'iCloud' ? true : null);

    const documents = cloud.stores['corvelin/cloudkit_sync'];
    // Version 3 in the format file is the sign by which other devices see that the data has moved.
    expect(documents?.get('format.json')).toContain('"protocolVersion":3');
    const left = () => [...(documents?.keys() ?? [])].filter((path) => path !== 'format.json');
    // Old documents outlive the move for a while. Those who came from the drive had none but the
    // format file.
    expect(left().length > 0).toBe(backend === 'cloudKit');
    // The old documents are kept for 90 days, so 91 days is just past the end, and the phone's
    // next run deletes them.
    phone.clock.advance(91 * 24 * 3600);
    await phone.sync();
    expect(left()).toEqual([]);
    expect(progressOf(phone).legacyCleanupCompleted).toBe(true);
  },
);

test('a move that was interrupted goes on where it stopped', async () => {
  const { devices } = await openTestCloudDevices(1);
  const [phone] = devices;
  for (let number = 0; number < 450; number++) phone.store.createThread({ title: `Note ${number}` });
  const sends = () => phone.shell.calls.filter((method) => method === 'sendChanges').length;
  // Breaks the connection at the third send, when part of the records is already in the cloud.
  phone.shell.onCall = () => {
    if (sends() === 3) phone.shell.failAfter(0, 'offline');
  };
  // The error comes through because this device shares nothing through documents; otherwise the
  // move would keep it as a warning.
  await expect(phone.sync()).rejects.toThrow('(network)');
  phone.shell.heal();
  phone.shell.onCall = () => {};
  expect(progressOf(phone).phase).toBe('publishing_native');
  // Counts from here on just what is sent after the interruption.
  phone.shell.sentCounts.length = 0;
  await phone.start();
  phone.coordinator.trouble.end();
  await phone.sync();
  // 450 notes and three lists make 453 records. 400 had arrived before the break, so 53 are left
  // and none goes twice.
  expect(phone.shell.sentCounts).toEqual([53]); // With the three lists.
  expect(progressOf(phone)).toMatchObject({ phase: 'completed', accountId: 'anna', failureCount: 0 });
});

test('another account gets all notes of this device, and the first one nothing more', async () => {
  const { cloud, devices } = await openTestCloudDevices(1);
  const [phone] = devices;
  phone.store.createThread({ title: 'Shopping' });
  await phone.sync();
  const before = cloud.version;
  // The second device of the other cloud is used, because the first would have the same number as
  // the phone.
  const {
    cloud: other,
    devices: [, tablet],
  } = await openTestCloudDevices(2);
  tablet.store.createThread({ title: 'Of the other account' });
  await tablet.sync();
  phone.shell.cloud = other;
  phone.shell.accountId = 'ben';
  const holidays = phone.store.createThread({ title: 'Holidays' });
  const { hash } = await phone.files.add(new Blob(['a photo']));
  const chatSettings = { stickyBackgroundImagePath: cardsBlobRelativePath(hash) };
  phone.store.changeThread(holidays.id, { chatSettings });
  await phone.coordinator.sendFilesEarly();
  expect(await phone.coordinator.isRunDue()).toBe(false);
  // The photo has to wait until a run has moved the phone to the new account.
  expect(other.blobs.size, 'files before their notes').toBe(0);
  await phone.sync();
  expect(other.blobs.size).toBe(1);
  await tablet.sync();
  expect(titlesOn(tablet)).toEqual(['Holidays', 'Of the other account', 'Shopping']);
  // An unchanged version shows that nothing was written to the first account, not even the new
  // note.
  expect(cloud.version).toBe(before);
  expect(progressOf(phone)).toMatchObject({ phase: 'completed', accountId: 'ben' });
});

test('an account that signs out in the middle of the move is not forgotten', async () => {
  const { devices } = await openTestCloudDevices(1);
  const [phone] = devices;
  phone.store.createThread({ title: 'Shopping' });
  phone.shell.onCall = () => {
    // By the time the format is uploaded the records are sent, so the move breaks off between its
    // last two steps.
    if (phone.shell.calls.at(-1) === 'uploadFormat') phone.shell.failAfter(0, 'offline');
  };
  await expect(phone.sync()).rejects.toThrow();
  phone.shell.heal();
  phone.shell.onCall = () => {};
  phone.shell.accountId = null;
  phone.coordinator.trouble.end();
  // Whether this run fails does not matter here; it must not wipe the known account while nobody
  // is signed in.
  await phone.sync().catch(() => {});
  const { cloud } = await openTestCloudDevices(1);
  phone.shell.cloud = cloud;
  phone.shell.accountId = 'ben';
  phone.coordinator.trouble.end();
  await phone.sync();
  // One note and three lists. Had the first account been forgotten, the new one would pass for the
  // same, and the notes sent before would not be sent again.
  expect(cloud.records.size).toBe(4); // With the three lists.
});
