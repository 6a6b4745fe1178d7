import type { Page } from '@playwright/test';

export interface PickedFile {
  readonly name: string;
  readonly mimeType: string;
  readonly buffer: Buffer;
}

/** Taps what asks for files, and picks these. */
export async function pick(page: Page, button: string, files: readonly PickedFile[]): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: button, exact: true }).tap();
  await (await chooser).setFiles([...files]);
}

/** A JPEG of one colour: red 0, green 120, blue 240. */
export async function takePhoto(page: Page, hue: number, width = 1600, height = 1200): Promise<PickedFile> {
  const content = await page.evaluate(
    async ([hue, width, height]) => {
      const canvas = new OffscreenCanvas(width, height);
      const context = canvas.getContext('2d');
      if (context) context.fillStyle = `hsl(${hue} 100% 50%)`;
      context?.fillRect(0, 0, width, height);
      const jpeg = await canvas.convertToBlob({ type: 'image/jpeg' });
      return Array.from(new Uint8Array(await jpeg.arrayBuffer()));
    },
    [hue, width, height] as const,
  );
  return { name: `${hue}.jpg`, mimeType: 'image/jpeg', buffer: Buffer.from(content) };
}

/** As a phone's camera makes them, without sound. */
export async function filmVideo(page: Page, millis: number): Promise<PickedFile> {
  const content = await page.evaluate(async (length) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 320, height: 180 });
    const context = canvas.getContext('2d');
    const recorder = new MediaRecorder(canvas.captureStream(30), { mimeType: 'video/mp4' });
    const parts: Blob[] = [];
    recorder.ondataavailable = ({ data }) => parts.push(data);
    const isDone = new Promise((resolve) => {
      recorder.onstop = resolve;
    });
    recorder.start();
    const start = performance.now();
    const draw = () => {
      const time = performance.now() - start;
      if (context) context.fillStyle = `hsl(${time / 10} 80% 50%)`;
      context?.fillRect(0, 0, canvas.width, canvas.height);
      if (time < length) requestAnimationFrame(draw);
      else recorder.stop();
    };
    draw();
    await isDone;
    return Array.from(new Uint8Array(await new Blob(parts).arrayBuffer()));
  }, millis);
  return { name: 'clip.mp4', mimeType: 'video/mp4', buffer: Buffer.from(content) };
}

/** A document of one page with a black square. */
export function writePdf(): PickedFile {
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
