import heicDecoderUrl from 'libheif-js/libheif-wasm/libheif.wasm?url';

/** The few parts of libheif-js that are used here; its own types leave them out. */
type CreateLibheif = (options: { readonly wasmBinary: ArrayBuffer }) => { readonly HeifDecoder: new () => HeicDecoder };

interface HeicDecoder {
  decode(file: Uint8Array): readonly HeicImage[];
}

interface HeicImage {
  get_width(): number;
  get_height(): number;
  display(target: ImageData, done: (result: ImageData | null) => void): void;
  free(): void;
}

/** Decodes a photo, upright as its camera was held. Belongs into a worker; whoever gets the picture closes it. */
export async function decodePhoto(photo: Blob, type: string): Promise<ImageBitmap> {
  try {
    return await createImageBitmap(photo);
  } catch (error) {
    if (type !== 'image/heic') throw error;
    return createImageBitmap(await decodeHeic(photo)); // Only iPhones and Macs show these by themselves.
  }
}

async function decodeHeic(photo: Blob): Promise<ImageData> {
  decoder ??= loadDecoder();
  const images = (await decoder).decode(new Uint8Array(await photo.arrayBuffer()));
  const [image] = images;
  if (!image) throw new Error('The photo is damaged');
  const pixels = new ImageData(image.get_width(), image.get_height());
  const result = await new Promise((resolve) => image.display(pixels, resolve));
  for (const one of images) one.free();
  if (!result) throw new Error('The photo is damaged');
  return pixels;
}

/** One for all photos: each has a memory of its own, which the browser gives back late. */
let decoder: Promise<HeicDecoder> | undefined;

async function loadDecoder(): Promise<HeicDecoder> {
  try {
    const [{ default: create }, wasmBinary] = await Promise.all([
      import('libheif-js/libheif-wasm/libheif.js'),
      fetch(heicDecoderUrl).then((reply) => reply.arrayBuffer()),
    ]);
    const { HeifDecoder } = (create as unknown as CreateLibheif)({ wasmBinary });
    return new HeifDecoder();
  } catch (error) {
    decoder = undefined; // The next photo tries again.
    throw error;
  }
}
