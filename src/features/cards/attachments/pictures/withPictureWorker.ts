import { type Remote, workerWhenNeeded } from '#platform';
import type { PictureServices } from './pictureWorker';

const withWorker = workerWhenNeeded<PictureServices>(
  () => new Worker(new URL('./pictureWorker.ts', import.meta.url), { type: 'module', name: 'pictures' }),
);
let last: Promise<unknown> = Promise.resolve();

/** Reads one picture after the other, so that never more than one lies decoded in memory. */
export function withPictureWorker<Result>(
  use: (pictures: Remote<PictureServices['pictures']>) => Promise<Result>,
): Promise<Result> {
  const result = last.then(() => withWorker(({ pictures }) => use(pictures)));
  last = result.catch(() => {});
  return result;
}
