import { effect } from '@preact/signals';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { memoryFolder } from './memoryFolder';
import { OpfsFileStore } from './OpfsFileStore';

const helloHash = '2cf24dba5fb0a30e26e83b2ac5b9e29e1b161e5c1fa7425e73043362938b9824';
const hello = () => new Blob(['hello']);

let root: FileSystemDirectoryHandle;
beforeEach(() => {
  root = memoryFolder();
});
afterEach(() => vi.useRealTimers());

/** All but the names that the index still has to learn. */
async function filesIn(folder: FileSystemDirectoryHandle, path = ''): Promise<string[]> {
  const found: string[] = [];
  for await (const entry of folder.values()) {
    if (entry.name === 'new') continue;
    if (entry.kind === 'file') found.push(path + entry.name);
    else found.push(...(await filesIn(entry as FileSystemDirectoryHandle, `${path}${entry.name}/`)));
  }
  return found;
}

test('a file lies under its digest, once, and is found again after a restart', async () => {
  const store = await OpfsFileStore.open(root);
  expect(await store.add(hello())).toEqual({ hash: helloHash, size: 5 });
  expect(await store.add(hello(), helloHash)).toEqual({ hash: helloHash, size: 5 });
  expect(await filesIn(root)).toEqual([`cards/blobs/sha256/2c/f2/${helloHash}`]);

  const reopened = await OpfsFileStore.open(root);
  expect([reopened.has(helloHash), reopened.size(helloHash)]).toEqual([true, 5]);
  expect(await (await reopened.read(helloHash))?.text()).toBe('hello');
  await reopened.remove(helloHash);
  expect([reopened.has(helloHash), await reopened.read(helloHash)]).toEqual([false, null]);
  expect(await filesIn(root)).toEqual([]);
});

test('content with another digest or a broken source leaves nothing', async () => {
  const store = await OpfsFileStore.open(root);
  const expected = 'a'.repeat(64);
  await expect(store.add(hello(), expected)).rejects.toThrow(
    `Attachment blob hash mismatch: expected ${expected}, got ${helloHash}`,
  );
  const broken = hello();
  broken.stream = () => new ReadableStream({ pull: (stream) => stream.error(new Error('The photo is gone')) });
  await expect(store.add(broken)).rejects.toThrow('The photo is gone');
  expect([await filesIn(root), store.has(helloHash)]).toEqual([[], false]);
});

test('what was half written when the app ended is gone after the next start, and a cut off file is mended', async () => {
  const blobs = await (await root.getDirectoryHandle('cards', { create: true })).getDirectoryHandle('blobs', {
    create: true,
  });
  const put = async (path: readonly string[], name: string) => {
    let folder = blobs;
    for (const step of path) folder = await folder.getDirectoryHandle(step, { create: true });
    await new Blob(['hel'])
      .stream()
      .pipeTo(await (await folder.getFileHandle(name, { create: true })).createWritable());
  };
  await put(['incoming'], '1');
  await put(['sha256', '2c', 'f2'], helloHash);
  const store = await OpfsFileStore.open(root);
  await store.add(hello());
  expect(await filesIn(root)).toEqual([`cards/blobs/sha256/2c/f2/${helloHash}`]);
  expect(await (await store.read(helloHash))?.text()).toBe('hello');
});

test('a file added right before a crash is known after it, and one removed then goes with the next look', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const store = await OpfsFileStore.open(root);
  const { hash: first } = await store.add(new Blob(['first']));
  await vi.advanceTimersByTimeAsync(1000);
  await store.add(hello());
  await store.remove(first);

  const afterCrash = await OpfsFileStore.open(root); // Before the index was saved again.
  expect([afterCrash.has(first), afterCrash.has(helloHash)]).toEqual([true, true]);
  expect([await afterCrash.read(first), await (await afterCrash.read(helloHash))?.text()]).toEqual([null, 'hello']);
  const again = await OpfsFileStore.open(root);
  await again.reconcile();
  expect([again.has(first), again.has(helloHash)]).toEqual([false, true]);
  const third = await OpfsFileStore.open(root);
  await third.add(new Blob(['first']));
  expect(await (await third.read(first))?.text()).toBe('first');
});

test('no file is missed while another page stores its list, and a cut off list is stored again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const other = await OpfsFileStore.open(root);
  await other.add(new Blob(['first']));
  await vi.advanceTimersByTimeAsync(1000);
  await other.add(hello());
  const blobs = await (await root.getDirectoryHandle('cards')).getDirectoryHandle('blobs');
  const openFolder = blobs.getDirectoryHandle.bind(blobs);
  blobs.getDirectoryHandle = async (name, options) => {
    if (name === 'new') {
      blobs.getDirectoryHandle = openFolder;
      await vi.advanceTimersByTimeAsync(1000);
    }
    return openFolder(name, options);
  };
  expect((await OpfsFileStore.open(root)).has(helloHash)).toBe(true);

  const list = await blobs.getFileHandle('index.json');
  const stored = await (await list.getFile()).text();
  await (await list.createWritable()).close();
  await (await OpfsFileStore.open(root)).reconcile();
  await vi.advanceTimersByTimeAsync(1000);
  expect(await (await list.getFile()).text()).toBe(stored);
});

test('whoever adds a file learns why its folder cannot be opened, and the next try may work', async () => {
  let isFull = true;
  const openRoot = async () => {
    if (isFull) throw new DOMException('No room', 'QuotaExceededError');
    return root;
  };
  const store = new OpfsFileStore(openRoot, new Map(), () => new Error('Your device is full'));
  await expect(store.add(hello())).rejects.toThrow('Your device is full');
  isFull = false;
  expect(await store.add(hello())).toEqual({ hash: helloHash, size: 5 });
});

/** With the file on it, which takes some time to remove. */
async function openOnSlowDisk(): Promise<OpfsFileStore> {
  const store = await OpfsFileStore.open(root);
  await store.add(hello());
  let folder = root;
  for (const name of ['cards', 'blobs', 'sha256', '2c', 'f2']) folder = await folder.getDirectoryHandle(name);
  const remove = folder.removeEntry.bind(folder);
  folder.removeEntry = async (name) => {
    await new Promise((resolve) => setTimeout(resolve, 50));
    await remove(name);
  };
  return store;
}

test('a file that is added while it is being removed stays', async () => {
  const store = await openOnSlowDisk();
  await Promise.all([store.remove(helloHash), store.add(hello())]);
  expect(await (await store.read(helloHash))?.text()).toBe('hello');
});

test.each<[string, (store: OpfsFileStore) => Promise<unknown>]>([
  ['read', (store) => store.read(helloHash)],
  ['looked for', (store) => store.reconcile()],
])(
  'a file that is %s while it is being removed is missing afterwards, so that it can be fetched again',
  async (_, act) => {
    const store = await openOnSlowDisk();
    await Promise.all([store.remove(helloHash), act(store)]);
    expect(store.has(helloHash)).toBe(false);
  },
);

test('an address is shared and works until its last user releases it', async () => {
  const store = await OpfsFileStore.open(root);
  const { hash } = await store.add(hello());
  const [url, same] = await Promise.all([store.acquireUrl(hash, 'image/png'), store.acquireUrl(hash)]);
  if (!url) throw new Error('The file is missing');
  expect(same).toBe(url);
  store.releaseUrl(url);
  const response = await fetch(url);
  expect([await response.text(), response.headers.get('content-type')]).toEqual(['hello', 'image/png']);
  store.releaseUrl(url);
  await expect(fetch(url)).rejects.toThrow();
  expect(await store.acquireUrl('b'.repeat(64))).toBeNull();
});

test('files that the browser lost are found again, with new addresses', async () => {
  const store = await OpfsFileStore.open(root);
  const { hash } = await store.add(hello());
  const url = await store.acquireUrl(hash);
  const findAgain = async () => {
    const found = memoryFolder();
    await (await OpfsFileStore.open(found)).add(hello());
    return found;
  };
  await store.recover(findAgain);
  expect(await store.acquireUrl(hash)).toBe(url); // Nothing was lost yet.
  const cards = await root.getDirectoryHandle('cards');
  const incoming = await (await cards.getDirectoryHandle('blobs')).getDirectoryHandle('incoming');
  incoming.keys = () => {
    throw new Error('Connection is lost');
  };
  await store.recover(findAgain);
  const newUrl = await store.acquireUrl(hash);
  expect([newUrl === url, await (await fetch(newUrl ?? '')).text()]).toEqual([false, 'hello']);
});

test('whoever asked for a file before it came hears of it', async () => {
  const store = await OpfsFileStore.open(root);
  const answers: boolean[] = [];
  const stop = effect(() => void answers.push(store.has(helloHash)));
  await store.add(new Blob(['other']));
  await store.add(hello());
  await store.remove(helloHash);
  expect([answers, store.has(helloHash)]).toEqual([[false, true], false]);
  stop();
});
