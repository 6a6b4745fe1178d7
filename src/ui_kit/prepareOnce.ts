let isPreparing = false;

/** Fetches what a page needs before it opens. Null while another one is about to open: a double tap means one. */
export async function prepareOnce<Result>(prepare: () => Promise<Result>): Promise<Result | null> {
  if (isPreparing) return null;
  isPreparing = true;
  try {
    return await prepare();
  } finally {
    isPreparing = false;
  }
}
