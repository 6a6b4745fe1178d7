import { memoryFolder, OpfsFileStore, openMemorySql } from '#platform';
import type { CardsSyncSettings } from './CardsSyncSettings';
import { FakeNativeCloud, FakeNativeShell } from './FakeNativeCloud';
import { FakeSyncServer } from './FakeSyncServer';
import { SyncingDevice } from './SyncingDevice';

/** For tests: devices of one account in the platform's cloud. */
export async function openCloudDevices(count: number, settings: Partial<CardsSyncSettings> = { backend: 'cloudKit' }) {
  const cloud = new FakeNativeCloud();
  const devices: SyncingDevice[] = [];
  for (let number = 0; number < count; number++) {
    const files = await OpfsFileStore.open(memoryFolder());
    const device = new SyncingDevice(await openMemorySql(), number, new FakeSyncServer(), files);
    device.shell = new FakeNativeShell(cloud);
    await device.start(settings);
    devices.push(device);
  }
  return { cloud, devices: devices as [SyncingDevice, SyncingDevice, SyncingDevice, ...SyncingDevice[]] };
}

export const titlesOn = (device: SyncingDevice) =>
  device.store
    .loadThreads()
    .map(({ title }) => title)
    .sort();
