import type { CardStoreParts } from '../store/CardStoreParts';
import { BackupMerge } from './BackupMerge';
import { type OnRestoredPart, type RestoredCards, type RestoredCounts, restoreCards } from './restoreCards';

/** In place of all cards, or together with them. Gives how much of the backup the user did not have. */
export function restoreBackup(
  store: CardStoreParts,
  backup: RestoredCards,
  onPart: OnRestoredPart = () => {},
): RestoredCounts {
  if (backup.replaces) return restoreCards(store, backup, onPart);
  return store.writer.commit((now) => new BackupMerge(store, backup, now).bringIn(onPart));
}
