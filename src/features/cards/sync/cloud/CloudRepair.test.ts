import { expect, test } from 'vitest';
import { openTestCloudDevices, titlesOn } from '../testing/openTestCloudDevices';

async function openUnequalDevices(hasRecords = true) {
  const { cloud, devices } = await openTestCloudDevices(2);
  const [phone, tablet] = devices;
  for (const device of devices) device.shell.hasRecords = hasRecords;
  phone.store.createThread({ title: 'Shopping' });
  for (const device of [phone, tablet, phone]) await device.sync();
  tablet.store.createThread({ title: 'Only on the tablet' });
  return { cloud, phone, tablet };
}

test.each([
  ['records', true],
  ['documents', false],
])('this device takes over what the cloud has as %s, and others lose nothing by it', async (_, hasRecords) => {
  const { phone, tablet } = await openUnequalDevices(hasRecords);
  await tablet.coordinator.maintainCloud('replaceLocal');
  expect(titlesOn(tablet)).toEqual(['Shopping']);
  expect(tablet.status).toMatchObject({ lastError: null, lastPulledAt: expect.anything() });
  await tablet.sync();
  await phone.sync();
  expect(phone.shared()).toEqual(tablet.shared());
  expect(titlesOn(phone)).toEqual(['Shopping']);
});

test.each([
  ['cannot be reached', 'offline'],
  ['holds no notes', 'empty'],
  ['is damaged', 'damaged'],
] as const)('notes stay when the copy that should replace them %s', async (_, fault) => {
  const { cloud, tablet } = await openUnequalDevices();
  if (fault === 'offline') tablet.shell.failAfter(4, fault);
  else if (fault === 'empty') cloud.records.clear();
  else {
    for (const [name, { record, version }] of cloud.records) {
      if (name.startsWith('thread')) cloud.records.set(name, { version, record: { ...record, payloadJson: '{}' } });
    }
  }
  await expect(tablet.coordinator.maintainCloud('replaceLocal')).rejects.toThrow();
  expect(titlesOn(tablet)).toEqual(['Only on the tablet', 'Shopping']);
  expect(tablet.status.lastError).toBeTruthy();
  tablet.shell.heal();
  expect(tablet.store.exchange.listPendingIds()).toHaveLength(1);
});

test('the copy in the cloud begins anew with what this device has', async () => {
  const { cloud, phone, tablet } = await openUnequalDevices();
  cloud.stores['corvelin/cloudkit_sync']?.set('heads/device-old.json', '{}');
  await tablet.coordinator.maintainCloud('rebuildRemote');
  expect(cloud.records.size).toBe(5); // Two notes and three lists.
  expect(cloud.stores['corvelin/cloudkit_sync']?.has('heads/device-old.json')).toBe(false);
  await phone.sync();
  expect(titlesOn(phone)).toEqual(['Only on the tablet', 'Shopping']);
});

test('a cleared cloud stays empty until the user switches synchronisation on again', async () => {
  const { cloud, phone, tablet } = await openUnequalDevices();
  await tablet.coordinator.maintainCloud('clearRemote');
  expect(await tablet.sync()).toBe(false);
  expect(cloud.records.size).toBe(0);
  expect(titlesOn(tablet)).toEqual(['Only on the tablet', 'Shopping']);
  await tablet.start({ enabled: true });
  await tablet.sync();
  await phone.sync();
  expect(phone.shared()).toEqual(tablet.shared());
});

test('a server of the user is not touched', async () => {
  const { devices } = await openTestCloudDevices(1, { backend: 'webDav' });
  await devices[0].sync();
  await expect(devices[0].coordinator.maintainCloud('clearRemote')).rejects.toThrow('Configure iCloud sync first');
  expect(devices[0].shell.calls).toEqual([]);
});
