import type { FileStore, Preferences } from '#platform';
import { sharedKeys } from '../preferences/sharedKeys';
import type { CardsRepository } from './CardsRepository';
import { removeUnnamedFiles } from './removeUnnamedFiles';

/** Those that `sharedKeys.looseFiles` names. */
export async function removeLooseFiles(
  cards: CardsRepository,
  files: FileStore,
  preferences: Preferences,
): Promise<void> {
  const hashes = preferences.getTextList(sharedKeys.looseFiles);
  if (!hashes) return;
  await removeUnnamedFiles(cards, files, hashes);
  preferences.remove(sharedKeys.looseFiles);
}
