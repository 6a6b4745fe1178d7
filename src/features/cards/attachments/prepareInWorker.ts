import { workerWhenNeeded } from '#platform';
import type { PictureServices } from './pictureWorker';
import type { preparePicture } from './preparePicture';

const withWorker = workerWhenNeeded<PictureServices>(
  () => new Worker(new URL('./pictureWorker.ts', import.meta.url), { type: 'module', name: 'pictures' }),
);
let last: Promise<unknown> = Promise.resolve();

/** Prepares one picture after the other, so that never more than one lies decoded in memory. */
export function prepareInWorker(...picture: Parameters<typeof preparePicture>): ReturnType<typeof preparePicture> {
  const prepared = last.then(() => withWorker(({ pictures }) => pictures.prepare(...picture)));
  last = prepared.catch(() => {});
  return prepared;
}
