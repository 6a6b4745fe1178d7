import { newCardMessage } from '#features/cards/core';
import type { HttpTransport } from '#platform';
import { FileServer } from '../e2e/FileServer';
import { CardsSyncSettings } from '../src/features/cards/sync/CardsSyncSettings';
import { CardsWebDavRemote } from '../src/features/cards/sync/CardsWebDavRemote';
import { FakeSyncServer } from '../src/features/cards/sync/FakeSyncServer';
import { SyncingDevice } from '../src/features/cards/sync/SyncingDevice';
import type { BenchPhone } from './BenchPhone';
import type { Figure } from './Figure';
import { MainThread } from './MainThread';

const directHttp: HttpTransport = { send: ({ url, purpose: _, ...init }) => fetch(url, init) };
const lastWords = 'The last words to arrive';

/** Beside the files alone, without any look at the server. */
export async function firstUpload(): Promise<Figure> {
  const { requests } = await uploadedNotes(500);
  const floor = requests.filter((request) => request.startsWith('write')).length;
  return { name: 'requests to send 500 notes to an empty server', unit: '', value: requests.length, floor, bar: '20' };
}

export async function editedNote(): Promise<Figure> {
  const value = (await sendEdit(10)).requests.length;
  return { name: 'requests to send an edited note', unit: '', value, floor: 1, bar: '2' };
}

/** Beside the same edit on a device with hardly any other notes. */
export async function editedNoteSize(): Promise<Figure> {
  const [many, few] = [await sendEdit(5000), await sendEdit(10)];
  return { name: 'an edited note among 5,000', unit: 'B', value: many.bytes, floor: few.bytes, bar: '× 1.05' };
}

/** The longest that a page can do nothing else while 10,000 items arrive, beside a bare client that reads their bytes. */
export async function joining(phone: BenchPhone): Promise<Figure> {
  const server = await FileServer.start();
  const settings = { ...CardsSyncSettings.none, username: 'anna', password: server.password };
  const remote = new CardsWebDavRemote(directHttp, { ...settings, serverUrl: `http://${server.address}` });
  const sender = await SyncingDevice.open(0, remote);
  fillCards(sender, 1000, 10);
  await sender.sync();
  const files = await remote.list('devices/device-device 0/checkpoints');
  const checkpoint = await remote.read(`devices/device-device 0/checkpoints/${files[0]?.name}`);
  try {
    return await phone.measure('/', async (page, devTools) => {
      const bare = await MainThread.watch(devTools, () =>
        page.evaluate(async (bytes) => {
          const packed = new Blob([Uint8Array.from(atob(bytes), (letter) => letter.charCodeAt(0))]);
          await new Response(packed.stream().pipeThrough(new DecompressionStream('gzip'))).text();
        }, Buffer.from(checkpoint).toString('base64')),
      );
      await page.getByRole('button', { name: 'Settings', exact: true }).tap();
      await page.getByRole('button', { name: /^Sync Not set up/ }).tap();
      await page.getByLabel('WebDAV URL').fill(server.address);
      await page.getByLabel('Username').fill('anna');
      await page.getByLabel('Password', { exact: true }).fill(server.password);
      await page.getByRole('button', { name: 'Save' }).tap();
      await page.getByRole('button', { name: 'Notes', exact: true }).tap();
      const mainThread = await MainThread.watch(devTools, () =>
        page.getByText(lastWords).first().waitFor({ timeout: 120_000 }),
      );
      const [value, floor] = [mainThread.longestTask, bare.longestTask];
      return { name: 'longest task while 10,000 items arrive', unit: 'ms', value, floor, bar: '50 ms' };
    });
  } finally {
    server.end();
  }
}

async function uploadedNotes(count: number) {
  const server = new FakeSyncServer();
  const device = await SyncingDevice.open(0, server);
  fillCards(device, count, 3);
  await device.sync();
  return { server, device, requests: [...server.requests] };
}

async function sendEdit(noteCount: number) {
  const { server, device } = await uploadedNotes(noteCount);
  const [card] = device.store.loadThreads();
  server.requests.length = 0;
  device.store.changeThread(card?.id ?? '', { title: 'Edited' });
  await device.sync({ pulls: false });
  const { requests, files } = server;
  const sizes = requests.map((request) => files.get(request.replace(/^write /, ''))?.content.length ?? 0);
  return { requests, bytes: sizes.reduce((sum, size) => sum + size, 0) };
}

/** The first one is shown on top, and its items arrive last. */
function fillCards({ store, clock }: SyncingDevice, count: number, itemCount: number): void {
  const ids = Array.from({ length: count }, (_, card) => {
    const { id } = store.createThread({ title: `Card ${card}` });
    const added = Array.from({ length: itemCount }, (_, item) => {
      const content = card === 0 ? lastWords : `Item ${item} of card ${card}`;
      return newCardMessage({ threadId: id, content }, clock.now());
    });
    store.editMessages(id, { added });
    return id;
  });
  store.reorderThreads({ kind: 'sticky', threadIds: ids, stickyMasonryColumns: new Map() });
}
