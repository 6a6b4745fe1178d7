import { OneAtATime } from './OneAtATime';

const preparing = new OneAtATime();

/** Fetches what a page needs before it opens: a double tap opens one. */
export function prepareOnce<Result>(prepare: () => Promise<Result>): Promise<Result | undefined> {
  return preparing.run(prepare);
}
