import { alignToEdges, type Edges, type Plane } from './alignToEdges';
import { decodePhoto } from './decodePhoto';
import { subjectMask, within } from './subjectMask';

/** The subject is found in a small copy, which tells the colours better than noise in the large one. */
const searchedSide = 300;
const stickerSide = 1024;

/** Cuts out what a photo shows, with a white border; null when nothing stands out. Belongs into a worker. */
export async function makeSticker(photo: Blob): Promise<Blob | null> {
  const picture = await decodePhoto(photo, photo.type);
  const small = drawn(picture, searchedSide);
  const large = drawn(picture, stickerSide);
  picture.close();
  const pixels = small.getImageData(0, 0, small.canvas.width, small.canvas.height);
  const edges: Edges = { width: pixels.width, height: pixels.height, light: lightness(pixels) };
  const mask = subjectMask(pixels, edges);
  if (!mask) return null;
  cutOut(large, mask, edges);
  return withBorder(large.canvas);
}

function drawn(picture: ImageBitmap, longestSide: number): OffscreenCanvasRenderingContext2D {
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height));
  const canvas = new OffscreenCanvas(Math.ceil(picture.width * scale), Math.ceil(picture.height * scale));
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('There is no room for the picture');
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return context;
}

function lightness({ data }: ImageData): Plane {
  return new Float32Array(data.length / 4).map((_, pixel) => {
    const [red = 0, green = 0, blue = 0] = data.subarray(pixel * 4, pixel * 4 + 3);
    return (0.3 * red + 0.59 * green + 0.11 * blue) / 255;
  });
}

/** Makes everything but the subject transparent, along the edges of the large picture. */
function cutOut(context: OffscreenCanvasRenderingContext2D, mask: Plane, edges: Edges): void {
  const { slopes, starts } = alignToEdges(mask, edges, 4, 0.0005);
  const { width, height } = context.canvas;
  const pixels = context.getImageData(0, 0, width, height);
  const light = lightness(pixels);
  const slopeAt = between(slopes, edges);
  const startAt = between(starts, edges);
  for (const [pixel, value] of light.entries()) {
    const [x, y] = [((pixel % width) + 0.5) / width, (Math.floor(pixel / width) + 0.5) / height];
    const part = slopeAt(x, y) * value + startAt(x, y);
    pixels.data[pixel * 4 + 3] = 255 * within((part - 0.3) / 0.4);
  }
  context.putImageData(pixels, 0, 0);
}

/** Reads a plane at any place from 0 to 1 of its width and height. */
function between(plane: Plane, { width, height }: Edges): (x: number, y: number) => number {
  return (x, y) => {
    const [left, top] = [Math.max(0, x * width - 0.5), Math.max(0, y * height - 0.5)];
    const [column, row] = [Math.floor(left), Math.floor(top)];
    const value = (dx: number, dy: number) =>
      plane[Math.min(row + dy, height - 1) * width + Math.min(column + dx, width - 1)] ?? 0;
    const across = (dy: number) => value(0, dy) + (value(1, dy) - value(0, dy)) * (left - column);
    return across(0) + (across(1) - across(0)) * (top - row);
  };
}

/** Also takes away the empty room around it. */
function withBorder(subject: OffscreenCanvas): Promise<Blob> {
  const border = Math.round(Math.max(subject.width, subject.height) * 0.012);
  const { left, top, right, bottom } = filledBox(subject);
  const canvas = new OffscreenCanvas(right - left + 4 * border, bottom - top + 4 * border);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('There is no room for the picture');
  const [x, y] = [2 * border - left, 2 * border - top];
  for (let turn = 0; turn < 2 * Math.PI; turn += Math.PI / 16) {
    context.drawImage(subject, x + border * Math.cos(turn), y + border * Math.sin(turn));
  }
  context.globalCompositeOperation = 'source-in';
  context.fillStyle = '#fff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.globalCompositeOperation = 'source-over';
  context.drawImage(subject, x, y);
  return canvas.convertToBlob({ type: 'image/png' });
}

function filledBox(canvas: OffscreenCanvas) {
  const { width, height } = canvas;
  const data = canvas.getContext('2d')?.getImageData(0, 0, width, height).data ?? [];
  const box = { left: width, top: height, right: 0, bottom: 0 };
  for (let pixel = 0; pixel < width * height; pixel++) {
    if ((data[pixel * 4 + 3] ?? 0) < 128) continue;
    const [x, y] = [pixel % width, Math.floor(pixel / width)];
    box.left = Math.min(box.left, x);
    box.top = Math.min(box.top, y);
    box.right = Math.max(box.right, x + 1);
    box.bottom = Math.max(box.bottom, y + 1);
  }
  return box;
}
