import { writeInPlace } from './writeInPlace';

const name = 'room_trial';
const bytes = 1 << 20;

/** Tries it: how much is free by the browser's own count is not always there. Only in workers. */
export async function hasRoom(): Promise<boolean> {
  const root = await navigator.storage.getDirectory();
  try {
    const file = await root.getFileHandle(name, { create: true });
    await writeInPlace(file, async (target) => void target.write(new Uint8Array(bytes), { at: 0 }));
    return true;
  } catch {
    return false;
  } finally {
    await root.removeEntry(name).catch(() => {});
  }
}
