import type { RestoredBackup } from '#features/cards/backup';
import { firstFrameStorage } from '#platform';

const key = 'restored_backup';

/** The pages still hold settings of before a restore, so the app starts again, and tells then what was restored. */
export function restartRestored(restored: RestoredBackup): void {
  firstFrameStorage.set(key, JSON.stringify(restored));
  location.reload();
}

/** Null at every other start. */
export function takeRestored(): RestoredBackup | null {
  const restored = firstFrameStorage.get(key);
  firstFrameStorage.remove(key);
  return restored && JSON.parse(restored);
}
