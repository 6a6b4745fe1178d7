import { type CardsRepository, removeLooseFiles } from '#features/cards/core';
import { type FileStore, type Preferences, runAlone } from '#platform';
import { removeTemporaryFolder } from './temporaryFolder';

interface LeftoverServices {
  readonly cards: CardsRepository;
  readonly files: FileStore;
  readonly preferences: Preferences;
}

/** After a start: what a backup or a restore left behind when the app ended. A restore under way still needs its files. */
export function removeLeftovers({ cards, files, preferences }: LeftoverServices): Promise<void> {
  const remove = async () => {
    await removeTemporaryFolder();
    await removeLooseFiles(cards, files, preferences);
  };
  return runAlone('backup', remove, async () => {});
}
