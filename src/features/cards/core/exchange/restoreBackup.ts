import type { CardStoreParts } from '../store/CardStoreParts';
import { MovedItems } from '../store/MovedItems';
import { CardDrafts } from '../texts/CardDrafts';
import { BackupMerge } from './BackupMerge';
import { CardDeletions } from './CardDeletions';
import { type RestoredCards, restoreCards } from './restoreCards';

/** In place of all cards, or together with them. */
export function restoreBackup(
  { sql, database, sync, versions, writer, preferences }: CardStoreParts,
  backup: RestoredCards,
): void {
  if (backup.replaces) {
    restoreCards(sql, database, sync, writer, preferences, backup);
    return;
  }
  const moved = new MovedItems(sql, database, sync, versions, new CardDrafts(sql), writer);
  new BackupMerge(database, sync, versions, new CardDeletions(sql), moved, writer, preferences).bringIn(backup);
}
