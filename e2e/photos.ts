import type { Page } from '@playwright/test';
import { untilStill } from './untilStill';

export interface PickedFile {
  readonly name: string;
  readonly mimeType: string;
  readonly buffer: Buffer;
}

/** JPEGs of which none looks like another. */
export async function takePhotos(page: Page, count: number, [width, height] = [800, 600]): Promise<PickedFile[]> {
  const photos = await page.evaluate(
    async ([count, width, height]) => {
      const canvas = new OffscreenCanvas(width, height);
      const context = canvas.getContext('2d');
      const taken: string[] = [];
      for (let number = 0; context && number < count; number++) {
        context.fillStyle = `hsl(${(360 * number) / count} 80% 50%)`;
        context.fillRect(0, 0, width, height);
        const jpeg = await canvas.convertToBlob({ type: 'image/jpeg' });
        taken.push(String.fromCharCode(...new Uint8Array(await jpeg.arrayBuffer())));
      }
      return taken;
    },
    [count, width ?? 0, height ?? 0] as const,
  );
  return photos.map((photo, index) => {
    return { name: `${index + 1}.jpg`, mimeType: 'image/jpeg', buffer: Buffer.from(photo, 'latin1') };
  });
}

/** Taps what asks for files, and chooses these: made ones, or one on the disk. */
export async function pickFiles(page: Page, button: string, files: readonly PickedFile[] | string): Promise<void> {
  await untilStill(page);
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: button, exact: true }).tap();
  await (await chooser).setFiles(typeof files === 'string' ? files : [...files]);
}

/** The photos, videos and files of the open note. */
export const attached = (page: Page) => page.locator('[data-type=media]');
