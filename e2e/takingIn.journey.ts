import { truncate, writeFile } from 'node:fs/promises';
import { crc32, deflateSync } from 'node:zlib';
import type { Locator, Page } from '@playwright/test';
import { Finger } from './Finger';
import { expect, test } from './test';

interface PickedFile {
  readonly name: string;
  readonly mimeType: string;
  readonly buffer: Buffer;
}

/** 64 × 48 pixels. */
const heicPhoto = [
  'AAAAHGZ0eXBoZWljAAAAAG1pZjFoZWljbWlhZgAAAaxtZXRhAAAAAAAAACFoZGxyAAAAAAAAAABwaWN0AAAAAAAAAAAAAAAAAAAAAA5waXRtAA',
  'AAAAACAAAAEGlkYXQAAAAAAEAAMAAAADhpbG9jAQAAAERAAAIAAQAAAAAAAAHQAAEAAAAAAAAALAACAAEAAAAAAAAAAQAAAAAAAAAIAAAAOGlp',
  'bmYAAAAAAAIAAAAVaW5mZQIAAAEAAQAAaHZjMQAAAAAVaW5mZQIAAAAAAgAAZ3JpZAAAAADXaXBycAAAALVpcGNvAAAAdWh2Y0MBBAgAAAAAAA',
  'AAAAAe8AD8/fr6AAAPAyAAAQAXQAEMAf//BAgAAAMAnbgAAAMAAB66AkAhAAEAKkIBAQQIAAADAJ24AAADAAAeoCCBBNlurkprm4EBAwIAAAMA',
  'AgAAAwACECIAAQAGRAHBc8CJAAAAFGlzcGUAAAAAAAAAQAAAAEAAAAAUaXNwZQAAAAAAAABAAAAAMAAAABBwaXhpAAAAAAMKCgoAAAAaaXBtYQ',
  'AAAAAAAAACAAECgQIAAgIDhAAAABppcmVmAAAAAAAAAA5kaW1nAAIAAQABAAAANG1kYXQAAAAoKAGvBBj4zCCgkm5Wzfcws8PvwbeENMUY8rDe',
  'nY0XxfsUfF36RWz7wA==',
].join('');

const attached = (page: Page) => page.locator('[data-type=media]');

test('photos picked into a new note stay, also when it is left at once', async ({ phone }) => {
  const { page } = phone;
  const photos = await Promise.all([1, 2, 3].map((number) => takePhoto(page, number)));
  await page.getByRole('button', { name: 'New note' }).tap();
  await pick(page, 'Photos', photos);
  await expect(attached(page)).toHaveCount(3);
  await page.getByRole('button', { name: 'Back', exact: true }).tap();
  await expect.poll(() => storedFiles(page)).toBe(6); // Each with its thumbnail.

  await page.reload();
  await page.getByRole('list', { name: 'Notes' }).getByRole('button').tap();
  await expect(attached(page)).toHaveCount(3);
});

test('photos added far down in a long note come into sight', async ({ phone: { page } }) => {
  const photo = await takePhoto(page, 1);
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByRole('textbox', { name: 'Task' }).fill('A line\n'.repeat(80));
  await page.getByRole('button', { name: 'Add idea' }).tap();
  await expect(page.getByLabel('Title')).not.toBeInViewport();
  await pick(page, 'Photos', [photo]);
  await expect(attached(page)).toBeInViewport();
});

test('a photo as iPhones take it is seen on every phone, also behind a note', async ({ phone: { page } }) => {
  const photo = { name: 'IMG_1.HEIC', mimeType: 'image/heic', buffer: Buffer.from(heicPhoto, 'base64') };
  await page.getByRole('button', { name: 'New note' }).tap();
  await pick(page, 'Photos', [photo]);
  const isSeen = (image: Locator) =>
    expect.poll(() => image.evaluate((element: HTMLImageElement) => element.naturalWidth)).toBe(64);
  await isSeen(attached(page).locator('img'));
  await page.getByRole('button', { name: 'Background', exact: true }).tap();
  await pick(page, 'Add picture', [photo]);
  await expect(page.getByRole('radio', { name: 'Image 1' })).toBeChecked();
  await isSeen(page.getByRole('radio', { name: 'Image 1' }).locator('img'));
});

test('a phone that ends while photos come in has each of them whole, or not at all', async ({ phone }) => {
  const photos = await Promise.all(Array.from({ length: 20 }, (_, number) => takePhoto(phone.page, number)));
  await phone.page.getByRole('button', { name: 'New note' }).tap();
  await phone.page.getByLabel('Title').fill('A day');
  await pick(phone.page, 'Photos', photos);
  await expect.poll(() => storedFiles(phone.page)).toBeGreaterThan(5);
  await phone.killTab();

  const page = await phone.openTab();
  await page.getByText('A day').first().tap();
  await expect(attached(page).first()).toBeVisible();
  const count = await attached(page).count();
  expect(count).toBeLessThan(20);
  await expect(page.getByText('Attachment is not downloaded')).toHaveCount(0);
  expect(await storedFiles(page, 'incoming')).toBe(0);
  expect(await storedFiles(page)).toBeGreaterThanOrEqual(count * 2);
});

test.describe('with camera and microphone', () => {
  test.use({ permissions: ['camera', 'microphone'] });

  test('a photo and a video taken just now go into a new note', async ({ phone: { page } }) => {
    await page.getByRole('button', { name: 'New note' }).tap();
    const shutter = page.getByRole('button', { name: /Take photo/, disabled: false });
    await page.getByRole('button', { name: 'Camera', exact: true }).tap();
    await shutter.tap();
    await page.getByRole('button', { name: 'Use photo' }).tap();
    await expect(attached(page)).toHaveCount(1);

    await page.getByRole('button', { name: 'Camera', exact: true }).tap();
    const finger = await Finger.on(page);
    await finger.press(shutter);
    await expect(page.getByRole('timer')).toHaveText('0:02');
    await finger.lift();
    await page.getByRole('button', { name: 'Use video' }).tap();
    await expect(attached(page)).toHaveCount(2);
    await expect.poll(() => storedFiles(page)).toBe(4); // Each with its thumbnail.
  });

  test('a voice note goes into a conversation as what was recorded', async ({ phone: { page } }) => {
    await openChat(page);
    await page.getByRole('button', { name: 'Record Voice' }).tap();
    const recorder = page.getByRole('dialog', { name: 'Record Voice' });
    await expect(recorder).toContainText('Recording 0:01');
    await recorder.getByRole('button', { name: 'Stop & Send' }).tap();
    await expect(page.getByRole('list', { name: 'Chat' }).getByRole('listitem')).toHaveCount(1);
    await expect.poll(() => storedFiles(page)).toBe(1);
  });

  test('a microphone allowed after the recorder was closed is let go', async ({ phone: { page } }) => {
    await page.evaluate(() => {
      const media = navigator.mediaDevices;
      const open = media.getUserMedia.bind(media);
      media.getUserMedia = async (constraints) => {
        await new Promise((resolve) => Object.assign(window, { allow: resolve }));
        const stream = await open(constraints);
        Object.assign(window, { microphone: stream.getTracks()[0] });
        return stream;
      };
    });
    await openChat(page);
    await page.getByRole('button', { name: 'Record Voice' }).tap();
    await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).tap();
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await page.evaluate(() => Reflect.get(window, 'allow')());
    await expect.poll(() => page.evaluate(() => Reflect.get(window, 'microphone')?.readyState)).toBe('ended');
  });
});

test.describe('what cannot be taken in is named, and nothing of it stays', () => {
  const mebibyte = 1024 * 1024;
  const cases = [
    ['an empty file', 'File', 'empty.txt', 0, 'This file is empty.'],
    ['a file of 50 MiB and one byte', 'File', 'long.bin', 50 * mebibyte + 1, 'Files must be 50 MB or smaller.'],
    ['a video of 50 MiB and one byte', 'Photos', 'long.mp4', 50 * mebibyte + 1, 'Videos must be 50 MB or smaller.'],
  ] as const;
  for (const [title, button, name, size, message] of cases) {
    test(title, async ({ phone: { page } }, info) => {
      const path = info.outputPath(name);
      await page.getByRole('button', { name: 'New note' }).tap();
      await writeFile(path, '');
      await truncate(path, size);
      await expectRefusal(page, button, path, message);
    });
  }

  test('half a photo', async ({ phone: { page } }) => {
    const photo = await takePhoto(page, 1);
    const half = { ...photo, buffer: photo.buffer.subarray(0, photo.buffer.length / 2) };
    await page.getByRole('button', { name: 'New note' }).tap();
    await expectRefusal(page, 'Photos', half, "This picture is damaged and can't be opened.");
  });

  test('a picture of 30,000 × 30,000', async ({ phone: { page } }) => {
    const picture = { name: 'huge.png', mimeType: 'image/png', buffer: blankPng(30_000) };
    await page.getByRole('button', { name: 'New note' }).tap();
    await expectRefusal(page, 'Photos', picture, 'This picture has too many pixels to be opened.');
  });

  test('a photo on a full phone', async ({ phone }) => {
    const { page, context } = phone;
    const photo = await takePhoto(page, 1);
    const devTools = await context.newCDPSession(page);
    const { origin } = new URL(page.url());
    await page.getByRole('button', { name: 'New note' }).tap();
    await page.getByRole('button', { name: 'Photos', exact: true }).waitFor();
    const { usage } = await devTools.send('Storage.getUsageAndQuota', { origin });
    await devTools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: usage + 1000 });
    await expectRefusal(page, 'Photos', photo, /full/);
  });
});

async function openChat(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
}

async function expectRefusal(
  page: Page,
  button: 'Photos' | 'File',
  file: PickedFile | string,
  message: string | RegExp,
): Promise<void> {
  await pick(page, button, file);
  await expect(page.getByRole('status')).toContainText(message);
  await expect(attached(page)).toHaveCount(0);
  expect([await storedFiles(page), await storedFiles(page, 'incoming')]).toEqual([0, 0]);
}

async function pick(page: Page, button: string, files: PickedFile | readonly PickedFile[] | string): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: button, exact: true }).tap();
  await (await chooser).setFiles(files as PickedFile[]);
}

/** A JPEG of 3 megapixels that looks like no other number. */
async function takePhoto(page: Page, number: number): Promise<PickedFile> {
  const content = await page.evaluate(async (hue) => {
    const canvas = new OffscreenCanvas(2000, 1500);
    const context = canvas.getContext('2d');
    for (let x = 0; context && x < canvas.width; x += 10) {
      context.fillStyle = `hsl(${hue * 70 + x / 20} 80% 50%)`;
      context.fillRect(x, 0, 10, canvas.height);
    }
    const jpeg = await canvas.convertToBlob({ type: 'image/jpeg' });
    return Array.from(new Uint8Array(await jpeg.arrayBuffer()));
  }, number);
  return { name: `${number}.jpg`, mimeType: 'image/jpeg', buffer: Buffer.from(content) };
}

/** One bit a pixel, and almost nothing when compressed. */
function blankPng(side: number): Buffer {
  const header = Buffer.alloc(13);
  header.writeUInt32BE(side, 0);
  header.writeUInt32BE(side, 4);
  header[8] = 1;
  const pixels = deflateSync(Buffer.alloc(side * (1 + Math.ceil(side / 8))));
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
  return Buffer.concat([signature, pngChunk('IHDR', header), pngChunk('IDAT', pixels), pngChunk('IEND')]);
}

function pngChunk(type: string, data = Buffer.alloc(0)): Buffer {
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const named = Buffer.concat([Buffer.from(type), data]);
  const checksum = Buffer.alloc(4);
  checksum.writeUInt32BE(crc32(named));
  return Buffer.concat([length, named, checksum]);
}

/** Those that are whole, or those that are still being written. */
function storedFiles(page: Page, folder: 'sha256' | 'incoming' = 'sha256'): Promise<number> {
  return page.evaluate(async (name) => {
    const count = async (parent: FileSystemDirectoryHandle): Promise<number> => {
      let files = 0;
      for await (const entry of parent.values())
        files += entry.kind === 'file' ? 1 : await count(entry as FileSystemDirectoryHandle);
      return files;
    };
    const root = await navigator.storage.getDirectory();
    const blobs = await (await root.getDirectoryHandle('cards')).getDirectoryHandle('blobs');
    return count(await blobs.getDirectoryHandle(name));
  }, folder);
}
