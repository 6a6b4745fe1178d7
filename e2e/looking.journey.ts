import { readFile } from 'node:fs/promises';
import type { Locator, Page } from '@playwright/test';
import { Finger } from './Finger';
import { filmVideo } from './filmVideo';
import { type PickedFile, pickFiles, takePhotos } from './photos';
import { expect, test } from './test';

const tiles = (page: Page) => page.getByRole('list', { name: 'Attachments' }).getByRole('button');
const closeViewer = (page: Page) => page.getByRole('button', { name: 'Close', exact: true });

test('a photo grows out of its place, leads to the others, and goes back into the place of the last one', async ({
  phone: { page },
}) => {
  await addToNote(page, await takePhotos(page, 5));
  await expect(tiles(page)).toHaveCount(5);
  const tile = await boxOf(tiles(page).first());
  const growth = watchGrowth(page);
  await tiles(page).first().tap();
  expect(await growth).toBeCloseTo(390 / ((tile.height * 4) / 3), 1);
  await expect(closeViewer(page)).toBeVisible();

  const finger = await Finger.on(page);
  for (const hue of [72, 144, 216, 288]) {
    const start = Date.now() / 1000;
    await finger.press(page.locator('.pswp'), start);
    await finger.move(-14, 0, 1);
    if (hue === 72) await page.waitForTimeout(450); // Whoever turns a page that slowly does not hold it.
    await finger.move(-66, 0, 16);
    await finger.lift(start + 0.3);
    await expect.poll(() => hueAt(page, 195, 422)).toBeCloseTo(hue, -1);
  }
  await page.goBack();
  await expect(closeViewer(page)).toHaveCount(0);
  await expect(tiles(page).last()).toBeInViewport({ ratio: 0.9 });
});

test('a video plays in the viewer with the sound that was chosen last', async ({ phone: { page } }) => {
  await addToNote(page, [await filmVideo(page, 1500)]);
  const player = page.locator('video');
  const sound = page.getByRole('button', { name: 'Sound' });
  await tiles(page).first().tap();
  await expect.poll(() => player.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0.2);
  await expect(player).toHaveJSProperty('muted', true);
  await sound.tap();
  await expect(player).toHaveJSProperty('muted', false);
  await page.touchscreen.tap(195, 600);
  await expect(sound, 'a tap leaves the video alone').toBeHidden();
  await page.goBack();
  await expect(player).toHaveCount(0);
  const finger = await Finger.on(page);
  await finger.tapTwice(tiles(page).first(), async () => {});
  await expect(player).toHaveJSProperty('muted', false);
  await page.goBack();
  await expect(player, 'a double tap opens it once').toHaveCount(0);
});

test('every attachment of a conversation can be saved and shared as what it is', async ({ phone: { page } }) => {
  await page.evaluate(() => {
    const share = async ({ files }: ShareData) => void Object.assign(window, { shared: files?.[0] });
    Object.assign(navigator, { share, canShare: () => true });
  });
  const [photo] = await takePhotos(page, 1);
  if (!photo) throw new Error('There is no photo');
  const video = await filmVideo(page, 500);
  const text = { name: 'Ménage à faire.txt', mimeType: 'text/plain', buffer: Buffer.from('Rent: 900') };
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  const messages = page.getByRole('list', { name: 'Chat' }).getByRole('listitem');
  for (const [button, file] of [
    ['Photos', photo],
    ['Photos', video],
    ['File', text],
  ] as const) {
    const count = await messages.count();
    await page.locator('.chat-composer').getByRole('button', { name: 'More', exact: true }).tap();
    await pickFiles(page, button, [file]);
    await expect(messages).toHaveCount(count + 1);
  }
  const finger = await Finger.on(page);
  const choose = async (index: number, action: string) => {
    await finger.hold(messages.nth(index).getByRole('button').first());
    await finger.lift();
    await page.getByRole('menuitem', { name: action }).tap();
  };
  for (const [index, save, name, file] of [
    [0, 'Save', /^corvelin_img_\d+\.jpg$/, photo],
    [1, 'Save', /^corvelin_vid_\d+\.mp4$/, video],
    [2, 'Save to Files', /^Ménage à faire\.txt$/, text],
  ] as const) {
    const download = page.waitForEvent('download');
    await choose(index, save);
    expect((await download).suggestedFilename()).toMatch(name);
    expect(await readFile(await (await download).path())).toEqual(file.buffer);
    await choose(index, 'Share');
    const shared = () =>
      page.evaluate(() => [Reflect.get(window, 'shared')?.name, Reflect.get(window, 'shared')?.type]);
    await expect.poll(shared).toEqual([expect.stringMatching(name), file.mimeType]);
  }
});

test('a photo among all attachments of a conversation leads to where it was sent', async ({ phone: { page } }) => {
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await page.locator('.chat-composer').getByRole('button', { name: 'More', exact: true }).tap();
  await pickFiles(page, 'Photos', await takePhotos(page, 1));
  const photo = page.getByRole('button', { name: /^Image, / });
  await expect(photo).toBeInViewport();
  for (let line = 1; line <= 20; line++) {
    await page.locator('.chat-composer textarea').fill(`Line ${line}`);
    await page.getByRole('button', { name: 'Send', exact: true }).tap();
  }
  await expect(photo).not.toBeInViewport();
  await page.getByRole('button', { name: 'Conversation settings' }).tap();
  await page.getByRole('button', { name: 'Search chat history' }).tap();
  await page.getByRole('button', { name: 'Attachments' }).tap();
  await photo.last().tap();
  await page.getByRole('button', { name: 'More actions' }).tap();
  await page.getByRole('button', { name: 'Locate original content' }).tap();
  await expect(page.getByText('Line 1', { exact: true }).last()).toBeInViewport();
  await expect(photo.last()).toBeInViewport();
});

test('a video that comes in while all attachments are looked at gets its picture there', async ({
  phone: { page },
}) => {
  const video = await filmVideo(page, 500);
  await page.evaluate(() => {
    const { arrayBuffer } = Blob.prototype;
    const isReleased = new Promise((resolve) => Object.assign(window, { release: resolve }));
    Blob.prototype.arrayBuffer = async function () {
      await isReleased;
      return arrayBuffer.call(this);
    };
  });
  await page.getByRole('button', { name: 'New note' }).tap();
  await pickFiles(page, 'Photos', [video]);
  await page.getByRole('button', { name: 'View attachments' }).tap();
  const item = page.getByRole('main').last().getByRole('listitem');
  await expect(item).toHaveCount(1);
  await expect(item.locator('img')).toHaveCount(0);
  await page.evaluate(() => Reflect.get(window, 'release')());
  await expect(item.locator('img')).toHaveAttribute('data-loaded');
});

test('all attachments of a note stand by day, to be narrowed down, opened and deleted', async ({ phone: { page } }) => {
  const page1 = '<script>document.title = "hacked"</script><h1>Lease</h1>';
  const files = [writePdf(), { name: 'page.html', mimeType: 'text/html', buffer: Buffer.from(page1) }];
  await addToNote(page, await takePhotos(page, 1));
  await pickFiles(page, 'File', files);
  await expect(tiles(page)).toHaveCount(3);
  await page.getByRole('button', { name: 'View attachments' }).tap();
  await expect(page.getByRole('heading', { name: 'Today' })).toBeVisible();
  const items = page.getByRole('main').last().getByRole('listitem');
  await expect(items).toHaveCount(3);

  await page.getByRole('button', { name: 'File 2' }).tap();
  await expect(items).toHaveCount(2);
  await items.filter({ hasText: 'page.html' }).tap();
  await expect(page.getByText(page1)).toBeVisible();
  expect(await page.title()).toBe('Corvelin');
  await page.goBack();

  await page.getByRole('searchbox').fill('plan');
  await expect(items).toHaveCount(1);
  await items.tap();
  const sheet = page.getByRole('img', { name: '1 / 1' });
  await expect.poll(() => colourIn(sheet)).toEqual([0, 0, 0, 255]);
  await page.getByRole('button', { name: 'More actions' }).tap();
  await page.getByRole('menuitem', { name: 'Delete' }).tap();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap();
  await expect(page.getByText('No matching attachments')).toBeVisible();
  await page.goBack();
  await expect(tiles(page)).toHaveCount(2);
});

test('a long file name stays clear of the buttons beside it and of the edge of the screen', async ({
  phone: { page },
}) => {
  const name = 'Train ticket to Lyon, 14 February 2027, seat 42, second class.txt';
  await page.getByRole('button', { name: 'New note' }).tap();
  await pickFiles(page, 'File', [{ name, mimeType: 'text/plain', buffer: Buffer.from('Platform 4') }]);
  const text = await boxOf(page.getByText(name));
  expect(text.x + text.width).toBeLessThan((await boxOf(page.getByRole('button', { name: 'View attachments' }))).x);
  await page.getByText(name).tap();
  await expect(page.getByText('Platform 4')).toBeVisible();
  expect((await boxOf(page.getByRole('heading', { name }))).y).toBeGreaterThanOrEqual(8);
});

async function addToNote(page: Page, files: readonly PickedFile[]): Promise<void> {
  await page.getByRole('button', { name: 'New note' }).tap();
  await pickFiles(page, 'Photos', files);
  await expect(tiles(page).last().locator('img')).toHaveAttribute('data-loaded');
}

async function boxOf(element: Locator) {
  const box = await element.boundingBox();
  if (!box) throw new Error('It is not on the screen');
  return box;
}

/** How many times larger the opening picture gets. A busy browser moves it without drawing every frame. */
function watchGrowth(page: Page): Promise<number> {
  return page.evaluate(async () => {
    for (;;) {
      const { target } = await new Promise<Event>((resolve) =>
        addEventListener('transitionrun', resolve, { once: true }),
      );
      const isPicture = target instanceof Element && target.matches('.pswp__zoom-wrap');
      const [motion] = isPicture ? target.getAnimations() : [];
      const frames = motion?.effect instanceof KeyframeEffect ? motion.effect.getKeyframes() : [];
      const [from, to] = frames.map(({ transform }) => new DOMMatrix(String(transform)).a);
      if (from && to) return to / from;
    }
  });
}

/** The hue of a point of the screen. */
async function hueAt(page: Page, x: number, y: number): Promise<number> {
  const picture = (await page.screenshot({ clip: { x, y, width: 1, height: 1 } })).toString('base64');
  return page.evaluate(async (data) => {
    const image = Object.assign(new Image(), { src: `data:image/png;base64,${data}` });
    await image.decode();
    const context = new OffscreenCanvas(1, 1).getContext('2d');
    context?.drawImage(image, 0, 0);
    const [red = 0, green = 0, blue = 0] = context?.getImageData(0, 0, 1, 1).data ?? [];
    const hue = (Math.atan2(Math.sqrt(3) * (green - blue), 2 * red - green - blue) * 180) / Math.PI;
    return (hue + 360) % 360;
  }, picture);
}

/** The colour in the middle of a drawn page. */
function colourIn(canvas: Locator): Promise<readonly number[]> {
  return canvas.evaluate((element: HTMLCanvasElement) => {
    const pixel = element.getContext('2d')?.getImageData(element.width / 2, element.height / 2, 1, 1);
    return Array.from(pixel?.data ?? []);
  });
}

/** A document of one page with a black square. */
function writePdf(): PickedFile {
  const drawing = '0 g 50 50 100 100 re f';
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 200]/Resources<<>>/Contents 4 0 R>>',
    `<</Length ${drawing.length}>>stream\n${drawing}\nendstream`,
  ];
  const body = objects.map((object, index) => `${index + 1} 0 obj\n${object}\nendobj\n`).join('');
  const content = `%PDF-1.4\n${body}trailer\n<</Root 1 0 R>>\n%%EOF`;
  return { name: 'Plan.pdf', mimeType: 'application/pdf', buffer: Buffer.from(content) };
}
