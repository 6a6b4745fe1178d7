import type { FileStore } from '#platform';
import { learnPictureScheme } from './pictureScheme';

/** Enough for a card on the sharpest screens. */
const width = 900;
const urls = new Map<string, Promise<string | null>>();

/** The address of a small version of a picture, made once a run: a list of cards must not hold photos in full size. */
export function smallPictureUrl(files: FileStore, hash: string): Promise<string | null> {
  const url = urls.get(hash) ?? shrink(files, hash).catch(() => null); // An unreadable picture is one that is not here.
  urls.set(hash, url);
  void url.then((found) => {
    if (!found) urls.delete(hash); // The file may come later.
  });
  return url;
}

async function shrink(files: FileStore, hash: string): Promise<string | null> {
  const file = await files.read(hash);
  if (!file) return null;
  const picture = await createImageBitmap(file);
  const scale = Math.min(width / picture.width, 1);
  const canvas = new OffscreenCanvas(Math.round(picture.width * scale), Math.ceil(picture.height * scale));
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  const image = new Image();
  image.src = URL.createObjectURL(await canvas.convertToBlob({ type: 'image/webp', quality: 0.8 }));
  // It comes together with its colours: a light ground alone would flash among dark notes. `decode` waits in a hidden tab.
  await new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = reject;
  });
  learnPictureScheme(hash, image);
  return image.src;
}
