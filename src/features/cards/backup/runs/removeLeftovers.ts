import { type CardsRepository, removeForgottenFiles, removeLooseFiles } from '#features/cards/core';
import { type FileStore, type Preferences, runAlone } from '#platform';
import { removeLeftFileLists } from '../bundle/snapshotFiles';
import { openSnapshotFolder, removeUnfinishedSnapshot } from '../bundle/snapshotFolder';
import { removeTemporaryFolder } from '../bundle/temporaryFolder';

interface LeftoverServices {
  readonly cards: CardsRepository;
  readonly files: FileStore;
  readonly preferences: Preferences;
}

/** After a start: the files that were left behind when the app ended. A restore under way still needs its own. */
export function removeLeftovers({ cards, files, preferences }: LeftoverServices): Promise<void> {
  const remove = async () => {
    await removeTemporaryFolder();
    await removeUnfinishedSnapshot();
    await removeLeftFileLists(await openSnapshotFolder(await navigator.storage.getDirectory()));
    await removeLooseFiles(cards, files, preferences);
    await removeForgottenFiles(cards, files);
  };
  return runAlone('backup', remove, async () => {});
}
