import { callRemote } from '#platform';
import type { PictureServices } from './pictureWorker';
import type { preparePicture } from './preparePicture';

const idleMillis = 10_000;

let worker: Worker | null = null;
let pictures: ReturnType<typeof callRemote<PictureServices>>['pictures'];
let waiting: Promise<unknown> = Promise.resolve();
let idleTimer: ReturnType<typeof setTimeout> | undefined;

/** Prepares one picture after the other, so that never more than one lies decoded in memory. */
export function prepareInWorker(...picture: Parameters<typeof preparePicture>): ReturnType<typeof preparePicture> {
  const prepared = waiting.then(() => {
    clearTimeout(idleTimer);
    if (!worker) {
      worker = new Worker(new URL('./pictureWorker.ts', import.meta.url), { type: 'module', name: 'pictures' });
      pictures = callRemote<PictureServices>(worker).pictures;
    }
    return pictures.prepare(...picture);
  });
  waiting = prepared
    .catch(() => {})
    .then(() => {
      idleTimer = setTimeout(endWorker, idleMillis);
    });
  return prepared;
}

function endWorker(): void {
  worker?.terminate(); // Gives back what decoding took.
  worker = null;
}
