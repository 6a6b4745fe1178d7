import { truncate, writeFile } from 'node:fs/promises';
import { crc32, deflateSync } from 'node:zlib';
import type { Locator, Page } from '@playwright/test';
import { attached, type PickedFile, pickFiles, takePhotos } from './photos';
import { storedFiles } from './storedFiles';
import { expect, test } from './test';

/** As iPhones store them: in tiles, and on its side. Upright, it is 80 × 100 pixels and blue at its top left. */
const heicPhoto = [
  'AAAAIGZ0eXBoZWljAAAAAG1pZjFNaUhFbWlhZmhlaWMAAAI1bWV0YQAAAAAAAAAhaGRscgAAAAAAAAAAcGljdAAAAAAAAAAAAAAAAAAAAAAOcGl0bQAA',
  'AAAABQAAAHdpaW5mAAAAAAAFAAAAFWluZmUCAAABAAEAAGh2YzEAAAAAFWluZmUCAAABAAIAAGh2YzEAAAAAFWluZmUCAAABAAMAAGh2YzEAAAAAFWlu',
  'ZmUCAAABAAQAAGh2YzEAAAAAFWluZmUCAAAAAAUAAGdyaWQAAAAAIGlyZWYAAAAAAAAAFGRpbWcABQAEAAEAAgADAAQAAADzaXBycAAAAMFpcGNvAAAA',
  'eGh2Y0MBA3AAAAAAAAAAAAAe8AD8/fj4AAAPAyAAAQAYQAEMAf//A3AAAAMAkAAAAwAAAwAeugJAIQABACtCAQEDcAAAAwCQAAADAAADAB6gIIEFlupJ',
  'Ka5uBAQMCAAAAwAIAAADAAhAIgABAAdEAcFysCJAAAAAFGlzcGUAAAAAAAAAQAAAAEAAAAAUaXNwZQAAAAAAAABkAAAAUAAAAAlpcm90AwAAABBwaXhp',
  'AAAAAAMICAgAAAAqaXBtYQAAAAAAAAAFAAECgQIAAgKBAgADAoECAAQCgQIABQMDBYQAAAAQaWRhdAAAAQEAZABQAAAAYGlsb2MBAAAARAAABQABAAAA',
  'AAABAAACXQAAAFAAAgAAAAAAAQAAAq0AAAAqAAMAAAAAAAEAAALXAAAAOQAEAAAAAAABAAADEAAAACEABQABAAAAAQAAAAAAAAAIAAAA3G1kYXQAAABM',
  'KAGvC2DNw6FvJLuxQk5lw6qjfUn3I59yLXYE7qQtdrtszLpmhBRV4S1ATyHTDdW76hCpTGE9EAvXXjthbbJtTEYLXU1eDppOGuUemAAAACYoAa8LYPrH',
  'MAjRECL/wLx9GPLcRjaxi49gxHnW3CrqMD2fha1PVAAAADUoAa8LYDGPF30eaHF6JooIP49hpAZE7tNCjtCDddgRGELT+zCumy4ASNJQ6CvSNaIRVOGf',
  'gAAAAB0oAa8LYPrHMCkQ/OgjVyfo/nQ/+um8Un5WQpNNBA==',
].join('');

const large: [number, number] = [2000, 1500];

test('photos picked into a new note stay when it is left at once, and later ones can be taken back', async ({
  phone,
}) => {
  const { page } = phone;
  const photos = await takePhotos(page, 3, large);
  await page.getByRole('button', { name: 'New note' }).tap();
  await pickFiles(page, 'Photos', photos);
  await expect(attached(page)).toHaveCount(3);
  await page.getByRole('button', { name: 'Back', exact: true }).tap();
  await expect.poll(() => storedFiles(page)).toBe(6); // Each with its thumbnail.

  await page.reload();
  await page.getByRole('list', { name: 'Notes' }).getByRole('button').tap();
  await expect(attached(page)).toHaveCount(3);
  await pickFiles(page, 'Photos', await takePhotos(page, 2, [1500, 2000]));
  const widths = () =>
    attached(page)
      .locator('img')
      .evaluateAll((all) => all.map((image) => Reflect.get(image, 'naturalWidth')));
  await expect.poll(async () => Math.max(...(await widths())), 'small pictures stand for them').toBeLessThan(1500);
  await page.getByRole('button', { name: 'Undo' }).tap();
  await expect(attached(page)).toHaveCount(3);
  await page.getByRole('button', { name: 'Redo' }).tap();
  await expect(attached(page)).toHaveCount(5);
  await expect(page.locator('.missing-media')).toHaveCount(0);
});

test('photos added far down in a long note come into sight', async ({ phone: { page } }) => {
  const photos = await takePhotos(page, 1);
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByRole('textbox', { name: 'Task' }).fill('A line\n'.repeat(80));
  await page.getByRole('button', { name: 'Add idea' }).tap();
  await expect(page.getByLabel('Title')).not.toBeInViewport();
  await pickFiles(page, 'Photos', photos);
  await expect(attached(page)).toBeInViewport();
});

test('a photo as iPhones take it is seen on every phone, also behind a note', async ({ phone: { page } }) => {
  const photo = { name: 'IMG_1.HEIC', mimeType: 'image/heic', buffer: Buffer.from(heicPhoto, 'base64') };
  await page.getByRole('button', { name: 'New note' }).tap();
  await pickFiles(page, 'Photos', [photo]);
  const isSeen = (image: Locator) => expect.poll(() => quartersOf(image)).toEqual(['blue', 'red', 'yellow', 'green']);
  await attached(page).getByRole('button').tap(); // It may still be coming in.
  await isSeen(page.locator('.pswp__img:not(.pswp__img--placeholder)'));
  await page.getByRole('button', { name: 'Close', exact: true }).tap();
  await isSeen(attached(page).locator('img'));
  await page.getByRole('button', { name: 'Background', exact: true }).tap();
  await pickFiles(page, 'Add picture', [photo]);
  await expect(page.getByRole('radio', { name: 'Image 1' })).toBeChecked();
  await isSeen(page.getByRole('radio', { name: 'Image 1' }).locator('img'));
});

test('a phone that ends while photos come in has each of them whole, or says that it is missing', async ({
  playwright,
}, info) => {
  const start = async () => {
    const browser = await playwright.chromium.launchPersistentContext(info.outputPath('phone'));
    const page = browser.pages()[0] ?? (await browser.newPage());
    await page.goto('/#empty');
    return { browser, page };
  };
  const first = await start();
  const photos = await takePhotos(first.page, 40, large);
  await first.page.getByRole('button', { name: 'New note' }).tap();
  await first.page.getByLabel('Title').fill('A day');
  await pickFiles(first.page, 'Photos', photos);
  await expect.poll(() => storedFiles(first.page)).toBeGreaterThan(5);
  const isGone = first.browser.waitForEvent('close');
  const devTools = await first.browser.newCDPSession(first.page);
  devTools.send('Browser.crash').catch(() => {}); // The answer dies with it.
  await isGone;

  const { browser, page } = await start();
  const message = page.getByRole('status').getByText('photos were not added. Choose them again in "A day".');
  const count = 40 - Number.parseInt(await message.innerText(), 10);
  await page.getByRole('button', { name: 'View', exact: true }).tap();
  await expect(attached(page)).toHaveCount(count);
  await expect(page.getByText('Attachment is not on this device')).toHaveCount(0);
  expect(await storedFiles(page, 'incoming')).toBe(0);
  await expect
    .poll(() => storedFiles(page), { message: 'no file is left without its photo', timeout: 20_000 })
    .toBe(count * 2);
  await pickFiles(
    page,
    'Photos',
    [photos.at(0), photos.at(-1)].flatMap((photo) => photo ?? []),
  );
  await expect(attached(page), 'the first was here already').toHaveCount(count + 1);
  await browser.close();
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
    const photos = await takePhotos(page, 1);
    const halves = photos.map((photo) => ({ ...photo, buffer: photo.buffer.subarray(0, photo.buffer.length / 2) }));
    await page.getByRole('button', { name: 'New note' }).tap();
    await expectRefusal(page, 'Photos', halves, "This picture is damaged and can't be opened.");
  });

  test('a picture of 30,000 × 30,000', async ({ phone: { page } }) => {
    const picture = { name: 'huge.png', mimeType: 'image/png', buffer: blankPng(30_000) };
    await page.getByRole('button', { name: 'New note' }).tap();
    await expectRefusal(page, 'Photos', [picture], 'This picture has too many pixels to be opened.');
  });

  test('a photo on a full phone', async ({ phone }) => {
    const { page, context } = phone;
    const photos = await takePhotos(page, 1);
    const devTools = await context.newCDPSession(page);
    const { origin } = new URL(page.url());
    await page.getByRole('button', { name: 'New note' }).tap();
    await page.getByRole('button', { name: 'Photos', exact: true }).waitFor();
    const { usage } = await devTools.send('Storage.getUsageAndQuota', { origin });
    await devTools.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: usage + 1000 });
    await expectRefusal(page, 'Photos', photos, /full/);
  });
});

async function expectRefusal(
  page: Page,
  button: 'Photos' | 'File',
  files: readonly PickedFile[] | string,
  message: string | RegExp,
): Promise<void> {
  await pickFiles(page, button, files);
  await expect(page.getByRole('status')).toContainText(message);
  await expect(attached(page)).toHaveCount(0);
  expect([await storedFiles(page), await storedFiles(page, 'incoming')]).toEqual([0, 0]);
}

/** The colours of a picture from its top left to its bottom right. */
function quartersOf(image: Locator): Promise<readonly (string | undefined)[]> {
  return image.evaluate((element: HTMLImageElement) => {
    if (element.naturalWidth === 0) return [];
    const context = new OffscreenCanvas(2, 2).getContext('2d');
    context?.drawImage(element, 0, 0, 2, 2);
    const names = new Map([
      [1, 'blue'],
      [2, 'green'],
      [4, 'red'],
      [6, 'yellow'],
    ]);
    return [0, 1, 2, 3].map((place) => {
      const [red = 0, green = 0, blue = 0] = context?.getImageData(place % 2, place >> 1, 1, 1).data ?? [];
      return names.get((red > 127 ? 4 : 0) + (green > 127 ? 2 : 0) + (blue > 127 ? 1 : 0));
    });
  });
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
