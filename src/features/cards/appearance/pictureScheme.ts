import { signal } from '@preact/signals';
import { blobHashFromImagePath } from '#features/cards/core';

type Scheme = 'light' | 'dark';

const schemes = signal<ReadonlyMap<string, Scheme>>(new Map());
const side = 16;

/** Which of the app's colours can be read on a picture; undefined until it was looked at. Follows what becomes known. */
export function pictureScheme(path: string | null): Scheme | undefined {
  const hash = blobHashFromImagePath(path);
  return hash ? schemes.value.get(hash) : undefined;
}

/** Looks at a picture: a dark one takes the dark colours, whatever the rest of the app shows. */
export function learnPictureScheme(hash: string, picture: HTMLImageElement): void {
  const context = new OffscreenCanvas(side, side).getContext('2d');
  if (!context) return;
  context.drawImage(picture, 0, 0, side, side);
  const { data } = context.getImageData(0, 0, side, side);
  let sum = 0;
  for (let at = 0; at < data.length; at += 4) {
    sum += 0.299 * (data[at] ?? 0) + 0.587 * (data[at + 1] ?? 0) + 0.114 * (data[at + 2] ?? 0);
  }
  schemes.value = new Map(schemes.peek()).set(hash, sum / side ** 2 < 122 ? 'dark' : 'light');
}
