/** How many bytes the app can still store; endless where the browser does not tell. */
export async function freeSpace(): Promise<number> {
  const { quota = Number.POSITIVE_INFINITY, usage = 0 } = await navigator.storage.estimate();
  return quota - usage;
}
