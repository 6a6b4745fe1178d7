import type { CardsChangeNotifier } from '#features/cards/core';
import { type FileStore, firstFrameStorage, OpfsFileStore, type Remote, WebLifecycle } from '#platform';
import type { StoreServices } from './serveStore';

type Database = Remote<StoreServices['database']>;

/** After a change. What the browser then does on a full disk takes less. */
const lookMillis = 3000;
/** When the user clears the app's data in the browser, this goes too; what a browser clears by itself leaves it there. */
const wantedKey = 'wants_notes';

/** Finds the files of the app again when the browser has closed or cleared them. Gives the function that ends it. */
export function keepFiles(database: Database, files: FileStore, changes: CardsChangeNotifier): () => void {
  firstFrameStorage.set(wantedKey, 'yes');
  const bringBack = async () => {
    const isWanted = firstFrameStorage.get(wantedKey) !== null;
    if (isWanted && (await database.bringBack())) await findFilesAgain(database, files);
  };
  const look = () => void bringBack().catch((error) => console.error('The notes are only in memory', error));
  let timer: ReturnType<typeof setTimeout>;
  const stopListening = changes.listen(() => {
    clearTimeout(timer);
    timer = setTimeout(look, lookMillis);
  });
  let wasAway = false;
  const stopFollowing = new WebLifecycle().isInForeground.subscribe((isInForeground) => {
    if (isInForeground && wasAway) void findFilesAgain(database, files);
    if (!isInForeground) look();
    wasAway = !isInForeground;
  });
  return () => {
    clearTimeout(timer);
    stopListening();
    stopFollowing();
  };
}

/**
 * The browser may have closed them while the app was in the background. What is still out of reach, its next user
 * reports.
 */
async function findFilesAgain(database: Database, files: FileStore): Promise<void> {
  await database.check().catch(() => {});
  if (files instanceof OpfsFileStore) await files.recover(() => navigator.storage.getDirectory()).catch(() => {});
}
