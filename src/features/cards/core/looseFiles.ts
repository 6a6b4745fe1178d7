import type { FileStore, Preferences } from '#platform';
import type { CardsRepository } from './CardsRepository';
import { removeUnnamedFiles } from './removeUnnamedFiles';

/** Files of a restore, or of cards that are being erased: without their cards they go, also when the app ended meanwhile. */
export const looseFilesKey = 'cards_loose_files_v1';

export async function removeLooseFiles(
  cards: CardsRepository,
  files: FileStore,
  preferences: Preferences,
): Promise<void> {
  const hashes = preferences.getTextList(looseFilesKey);
  if (!hashes) return;
  await removeUnnamedFiles(cards, files, hashes);
  preferences.remove(looseFilesKey);
}
