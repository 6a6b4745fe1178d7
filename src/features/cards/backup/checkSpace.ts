/** Rejects when this device has no room for so many bytes. */
export async function checkSpace(size: number): Promise<void> {
  const { quota = Number.POSITIVE_INFINITY, usage = 0 } = await navigator.storage.estimate();
  if (size > quota - usage) throw new DOMException('The device is full', 'QuotaExceededError');
}
