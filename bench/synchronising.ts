/*
 * Counts what sending notes costs in requests and bytes, with a test device and a test server in
 * place of a phone. A device is filled and sends everything once; for the figures about an edit,
 * the list of requests is then emptied, one card is changed and the device sends again. These
 * numbers therefore hold the edit alone.
 */
import { newCardMessage } from '#features/cards/core';
import { TestSyncDevice } from '../src/features/cards/sync/testing/TestSyncDevice';
import { TestSyncServer } from '../src/features/cards/sync/testing/TestSyncServer';
import type { Figure } from './Figure';

export const lastWords = 'The last words to arrive';

/** Beside the files alone, without any look at the server. */
export async function firstUpload(): Promise<Figure> {
  const { requests } = await uploadedNotes(500);
  // The floor is the number of writes among the requests, so what lies above it is everything else
  // that was asked.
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

async function uploadedNotes(count: number) {
  const server = new TestSyncServer();
  const device = await TestSyncDevice.open(0, server);
  fillCards(device, count, 3);
  await device.sync();
  // A copy, because sendEdit empties the server's own list in place.
  return { server, device, requests: [...server.requests] };
}

async function sendEdit(noteCount: number) {
  const { server, device } = await uploadedNotes(noteCount);
  const [card] = device.store.loadThreads();
  server.requests.length = 0;
  device.store.changeThread(card?.id ?? '', { title: 'Edited' });
  await device.sync({ pulls: false });
  const { requests, files } = server;
  // The rest of a write request is looked up as the name of a file, and a request that matches
  // none counts 0. Sizes are those after the synchronisation, so a file written twice counts twice
  // with its last size.
  const sizes = requests.map((request) => files.get(request.replace(/^write /, ''))?.content.length ?? 0);
  return { requests, bytes: sizes.reduce((sum, size) => sum + size, 0) };
}

/** The first one is shown on top, and its items arrive last. */
export function fillCards({ store, clock }: TestSyncDevice, count: number, itemCount: number): void {
  const ids = Array.from({ length: count }, (_, card) => {
    const { id } = store.createThread({ title: `Card ${card}` });
    const added = Array.from({ length: itemCount }, (_, item) => {
      // All items of the first card have the same text, while the others name their item and card.
      const content = card === 0 ? lastWords : `Item ${item} of card ${card}`;
      return newCardMessage({ threadId: id, content }, clock.now());
    });
    store.editMessages(id, { added });
    return id;
  });
  store.reorderThreads({ kind: 'sticky', threadIds: ids, stickyMasonryColumns: new Map() });
}
