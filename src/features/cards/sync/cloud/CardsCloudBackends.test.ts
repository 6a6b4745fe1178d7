/*
 * Checks how the cloud backends treat failures: how long they pause after one, how the shell's
 * errors are put into words, and what a browser without a native shell answers. The pauses are
 * asked of a real `openCloud` result, the texts of the function alone, and the browser case of the
 * remotes over a `WebNativeChannel`.
 */
import { expect, test, vi } from 'vitest';
import { asRemote, WebNativeChannel } from '#platform';
import { cloudFailure } from '../remote/cloudFailure';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';
import { openTestCloudDevices } from '../testing/openTestCloudDevices';
import { CardsChannelRemote } from './CardsChannelRemote';
import { CardsCloudKitNativeBridge, nativeChannelErrorText } from './CardsCloudKitNativeBridge';

const [second, minute, hour] = [1000, 60_000, 3_600_000];

// The pause at each place is the one after that many failures in a row. Unknown trouble climbs
// from 5 minutes to 24 hours and stays there, a wait that the cloud names itself does not grow,
// and 90000 seconds, which are 25 hours, are cut to 24.
test.each([
  ['something unknown', [5 * minute, 30 * minute, 6 * hour, 24 * hour, 24 * hour]],
  ['a pause of its own, retryAfter=2.5s', [2.5 * second, 2.5 * second]],
  ['more than a day, retryAfter=90000s', [24 * hour]],
  ['(429) Too many requests', [5 * minute, 5 * minute]],
  ['[ck_account_unavailable] Nobody is signed in', [24 * hour]],
  ['[ck_quota_exceeded] No room', [24 * hour]],
  ['[ck_permission_failure] Refused', [24 * hour]],
])('after "%s" the cloud is left alone for a while', async (text, pauses) => {
  const { devices } = await openTestCloudDevices(1);
  const cloud = await devices[0].openCloud();
  // With records as the backend each failure brings a pause; the other backends pause for fewer
  // kinds.
  const settings = CardsSyncSettings.inCloud(CardsSyncSettings.none, 'cloudKitNative');
  const found = pauses.map((_, place) => cloud.pauseMillisAfter(cloudFailure(text), settings, place + 1));
  expect(found).toEqual(pauses);
  // Offline, the same failure gives no pause, as it says nothing about the cloud.
  vi.stubGlobal('navigator', { onLine: false });
  expect(cloud.pauseMillisAfter(cloudFailure(text), settings, 1), 'without a network').toBeNull();
  vi.unstubAllGlobals();
});

// The rows cover a trimmed message, a blank one that leaves the code alone with its details, and a
// list cut after three items, where the nested `[2, 3]` counts as one.
test.each([
  [{ code: 'ck_3', message: ' No answer ', details: null }, 'failed (ck_3): No answer'],
  [{ code: 'ck_3', message: ' ', details: { host: 'a  b' } }, 'failed: ck_3 | details: host=a b'],
  [{ code: 'x', message: null, details: [1, [2, 3], null, 4, 5] }, 'failed: x | details: 1; 2; 3; null'],
])('a failure of the shell reads well: %j', (error, text) => {
  expect(nativeChannelErrorText('fetchChanges', error)).toBe(`cloudkit_native_sync.fetchChanges ${text}`);
});

test('in a browser nothing of the cloud is there, and each way to it says so', async () => {
  const native = asRemote(new WebNativeChannel());
  const records = new CardsCloudKitNativeBridge(native);
  const [drive, documents] = (['iCloud', 'cloudKit'] as const).map(
    (backend) => new CardsChannelRemote(native, backend, 'corvelin-sync', 'device-a'),
  );
  // Asking for availability answers false without a shell, while the calls below reject with a
  // reason.
  expect(await Promise.all([records, drive, documents].map((each) => each?.isAvailable()))).toEqual([
    false,
    false,
    false,
  ]);
  await expect(records.fetchChanges()).rejects.toThrow('CloudKit-native sync is only supported on iOS device builds');
  await expect(drive?.list('heads')).rejects.toThrow('This platform does not support iCloud sync');
  await expect(documents?.read('format.json')).rejects.toThrow('This platform does not support CloudKit sync');
});
