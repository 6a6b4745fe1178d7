import type { RestoredBackup } from '#features/cards/backup';
import { firstFrameMarkup, firstFrameStorage } from '#platform';

const key = 'restored_backup';
const frameKey = 'first_frame_restoring';

/**
 * The pages still hold settings of before a restore, so the app starts again, and tells then what was restored. Until it
 * can, its progress stays in sight: pages without notes would look as if all were lost.
 */
export function restartRestored(restored: RestoredBackup): void {
  firstFrameStorage.set(key, JSON.stringify(restored));
  const progress = document.querySelector('.card-action-sheet:has(.card-action-sheet-work)');
  if (progress) firstFrameStorage.set(frameKey, firstFrameMarkup(progress.cloneNode(true) as Element));
  location.reload();
}

/** Null at every other start. */
export function takeRestored(): RestoredBackup | null {
  const restored = firstFrameStorage.get(key);
  firstFrameStorage.remove(key);
  firstFrameStorage.remove(frameKey);
  return restored && JSON.parse(restored);
}
