import { errorText } from '#platform';
import { showTransientMessage } from './SnackBar';

let latestWish = 0;

/**
 * Fetches what a page needs before it opens. Undefined when that failed, which the user has read then, and when they
 * have gone on to something else: on a slow line, the page would come over what they do by now.
 */
export async function prepareOnce<Result>(prepare: () => Promise<Result>): Promise<Result | undefined> {
  dropWishes();
  const wish = latestWish;
  try {
    const prepared = await prepare();
    return wish === latestWish ? prepared : undefined;
  } catch (error) {
    if (wish === latestWish) showTransientMessage(errorText(error));
    return undefined;
  }
}

/** Whatever opens now, the user no longer waits for what they asked for before. */
export function dropWishes(): void {
  latestWish += 1;
}
