import type { Locator, Page } from '@playwright/test';
import { FileServer } from './FileServer';
import { Finger } from './Finger';
import { filmVideo } from './filmVideo';
import { attached, type PickedFile, pickFiles, takePhotos } from './photos';
import { connect, goBack, note, refresh } from './syncedNotes';
import { expect, test } from './test';

const refused = (page: Page) => page.getByRole('button', { name: 'Upload failed', exact: true });
const awaited = (page: Page) =>
  page.locator('.media-viewer').getByRole('button', { name: 'Waiting for source device', exact: true });
const photo = (page: Page) => page.locator('[aria-hidden=false] > * > .pswp__img:not(.pswp__img--placeholder)');
const widthOf = (image: Locator) => image.evaluate(({ naturalWidth }: HTMLImageElement) => naturalWidth);

test('a photo that is looked at before it has arrived becomes sharp by itself, also while zoomed in', async ({
  phone: { page },
  otherPhone: { page: other },
}) => {
  const server = await FileServer.start();
  server.largestFile = 20_000; // Enough for the small picture.
  await share(page, other, server, await takePhotos(page, 1, [2400, 1800]));
  await other.getByRole('button', { name: 'Image', exact: true }).tap();
  await expect(awaited(other)).toBeVisible();
  expect(await widthOf(photo(other))).toBe(1080);
  await (await Finger.on(other)).tapTwice(photo(other), async () => {});
  const place = () => photo(other).boundingBox();
  await expect.poll(async () => (await place())?.width).toBeCloseTo(2.5 * 390);
  const before = await place();
  await makeRoom(page, other, server);
  await expect.poll(() => widthOf(photo(other))).toBe(2400);
  expect(await place()).toEqual(before);
  server.end();
});

const lateFiles: readonly [string, (page: Page) => Promise<PickedFile>, (page: Page) => Promise<void>][] = [
  ['a video', (page) => filmVideo(page, 1500), (page) => expect(page.locator('video[data-shown]')).toBeVisible()],
  [
    'a photo without a small picture',
    async (page) => (await takePhotos(page, 1, [2400, 1800]))[0] as PickedFile,
    (page) => expect.poll(() => widthOf(photo(page))).toBe(2400),
  ],
];
for (const [name, take, isSeen] of lateFiles) {
  test(`${name} that the user turns to before it has arrived takes the place of the message about that`, async ({
    phone: { page },
    otherPhone: { page: other },
  }) => {
    const server = await FileServer.start();
    server.largestFile = 3000;
    await share(page, other, server, [...(await takePhotos(page, 1, [80, 60])), await take(page)]);
    await other.getByRole('button', { name: 'Image, 1 of 2' }).tap();
    await expect.poll(() => widthOf(photo(other))).toBe(80);
    const finger = await Finger.on(other);
    await finger.press(other.locator('.pswp'));
    await finger.move(-200, 0);
    await finger.lift();
    const message = other.getByText('Attachment is not on this device');
    await expect(message).toBeInViewport();
    await makeRoom(page, other, server);
    await isSeen(other);
    await expect(message).toHaveCount(0);
    server.end();
  });
}

/** Both phones have the note in the end, but the server had no room for the last file. */
async function share(page: Page, other: Page, server: FileServer, files: readonly PickedFile[]): Promise<void> {
  await connect(page, server);
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').fill('Trip');
  await pickFiles(page, 'Photos', files);
  await expect(refused(page)).toBeVisible();
  await goBack(page);
  await refresh(page);
  await connect(other, server);
  await note(other, 'Trip').getByRole('button').tap();
  await expect(attached(other).first().locator('img')).toBeVisible();
}

/** The file is sent, and fetched while the viewer shows its place. */
async function makeRoom(page: Page, other: Page, server: FileServer): Promise<void> {
  server.largestFile = Number.POSITIVE_INFINITY;
  await refresh(page); // Which sends what was refused, too.
  await note(page, 'Trip').getByRole('button').tap();
  await expect(attached(page).first()).toBeVisible();
  await expect(page.locator('.transfer-badge')).toHaveCount(0);
  const download = other.getByRole('button', { name: 'Download' });
  await expect(async () => {
    if ((await awaited(other).count()) === 0) return; // On a busy machine it came by itself meanwhile.
    if (!(await download.isVisible())) await awaited(other).tap({ timeout: 2000 });
    await download.tap({ timeout: 2000 });
    await expect(awaited(other)).toHaveCount(0, { timeout: 5000 });
  }).toPass();
}
