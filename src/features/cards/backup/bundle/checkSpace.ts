import { freeSpace } from '#platform';

/** Rejects when this device has no room for so many bytes. */
export async function checkSpace(size: number): Promise<void> {
  if (size > (await freeSpace())) throw new DOMException('The device is full', 'QuotaExceededError');
}
