import { imageDimensionsFromData } from 'image-dimensions';
import { decodePhoto } from './decodePhoto';

interface DrawnPicture {
  readonly content: Blob;
  readonly width: number;
  readonly height: number;
}

interface PreparedPicture {
  readonly width: number;
  readonly height: number;
  /** Null when the picture can stand for itself everywhere. */
  readonly thumbnail: DrawnPicture | null;
}

/** Why a picture cannot be taken in. */
type PictureFault = 'damaged' | 'tooManyPixels';

/** As large as a single picture above a note is shown on the sharpest screens. */
const thumbnailSide = 1080;
/** Of a picture that is converted because other devices could not show it. */
const convertedSide = 2560;
/** Decoded, these take a gibibyte. The largest phone cameras make 200 million. */
const mostPixels = 2 ** 28;

/** Reads a picture and makes it small, upright as its camera was held. Belongs into a worker. */
export function preparePicture(file: Blob, type: string): Promise<PreparedPicture | PictureFault> {
  return withPicture(file, type, async (picture) => {
    const { width, height } = picture;
    const isSmall = Math.max(width, height) <= thumbnailSide && type !== 'image/heic';
    return { width, height, thumbnail: isSmall ? null : await draw(picture, type, thumbnailSide) };
  });
}

/** The picture in a form that every device shows. Belongs into a worker. */
export function convertPicture(file: Blob, type: string): Promise<Blob | PictureFault> {
  return withPicture(file, type, async (picture) => {
    return type === 'image/heic' ? (await draw(picture, type, convertedSide)).content : file;
  });
}

async function withPicture<Result>(
  file: Blob,
  type: string,
  use: (picture: ImageBitmap) => Promise<Result>,
): Promise<Result | PictureFault> {
  const stated = await statedSize(file).catch(() => undefined);
  if (stated && stated.width * stated.height > mostPixels) return 'tooManyPixels';
  const picture = await decodePhoto(file, type).catch(() => null);
  if (!picture) return 'damaged';
  try {
    return await use(picture);
  } finally {
    picture.close();
  }
}

/** Most pictures begin with it; some hold megabytes of other things before. Beyond that it is no picture. */
async function statedSize(file: Blob) {
  for (const length of [2 ** 16, 2 ** 20, 2 ** 24]) {
    const size = imageDimensionsFromData(new Uint8Array(await file.slice(0, length).arrayBuffer()));
    if (size || length >= file.size) return size;
  }
  return undefined;
}

async function draw(picture: ImageBitmap, type: string, longestSide: number): Promise<DrawnPicture> {
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height));
  const [width = 1, height = 1] = [picture.width, picture.height].map((side) => Math.max(1, Math.round(side * scale)));
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('There is no room for the picture');
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, width, height);
  const isOpaque = type === 'image/jpeg' || type === 'image/heic'; // JPEG knows no transparency.
  const content = await canvas.convertToBlob({ type: isOpaque ? 'image/jpeg' : 'image/webp', quality: 0.8 });
  return { content, width, height };
}
