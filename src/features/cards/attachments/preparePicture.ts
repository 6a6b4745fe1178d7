import { imageDimensionsFromStream } from 'image-dimensions';

export interface PreparedPicture {
  readonly width: number;
  readonly height: number;
  /** Null when the picture is small enough to be its own thumbnail. */
  readonly thumbnail: { readonly content: Blob; readonly width: number; readonly height: number } | null;
}

/** As wide as the widest phone shows a single picture above a note, on the sharpest screen. */
const thumbnailSide = 1200;
/** Decoded, these take a gibibyte. The largest phone cameras make 200 million. */
const mostPixels = 2 ** 28;

/** Reads a picture and makes it small, upright as its camera was held. Belongs into a worker. */
export async function preparePicture(file: Blob, type: string): Promise<PreparedPicture | 'damaged' | 'tooManyPixels'> {
  const stated = await imageDimensionsFromStream(file.stream()).catch(() => undefined);
  if (stated && stated.width * stated.height > mostPixels) return 'tooManyPixels';
  const picture = await createImageBitmap(file).catch(() => null);
  if (!picture) return 'damaged';
  try {
    return { width: picture.width, height: picture.height, thumbnail: await makeThumbnail(picture, type) };
  } finally {
    picture.close();
  }
}

async function makeThumbnail(picture: ImageBitmap, type: string): Promise<PreparedPicture['thumbnail']> {
  const scale = thumbnailSide / Math.max(picture.width, picture.height);
  if (scale >= 1) return null;
  const [width, height] = [picture.width, picture.height].map((side) => Math.max(1, Math.round(side * scale)));
  const canvas = new OffscreenCanvas(width ?? 1, height ?? 1);
  const context = canvas.getContext('2d');
  if (!context) return null;
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  // JPEG knows no transparency.
  const content = await canvas.convertToBlob({ type: type === 'image/jpeg' ? type : 'image/webp', quality: 0.8 });
  return { content, width: canvas.width, height: canvas.height };
}
