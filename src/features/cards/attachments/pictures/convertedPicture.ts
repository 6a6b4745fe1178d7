import type { FileStore } from '#platform';
import { withPictureWorker } from './withPictureWorker';

/** A photo of an iPhone as other devices can show it; null when it is damaged or not here. */
export async function convertedPicture(files: FileStore, hash: string): Promise<Blob | null> {
  const file = await files.read(hash);
  const picture = file && (await withPictureWorker((pictures) => pictures.convert(file, 'image/heic')));
  return picture instanceof Blob ? picture : null;
}
