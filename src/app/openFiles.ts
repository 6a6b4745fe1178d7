import { type FileStore, OpfsFileStore, UnavailableFileStore } from '#platform';

/** The photos and other files of all notes. What a snapshot names stays when its note is gone. */
export async function openFiles(explainError: (error: unknown) => unknown): Promise<FileStore> {
  const isInSnapshot = async (hash: string) => (await import('./snapshotFiles')).isInSnapshot(hash);
  try {
    return await OpfsFileStore.open(await navigator.storage.getDirectory(), explainError, isInSnapshot);
  } catch (error) {
    console.error(error);
    return new UnavailableFileStore(error);
  }
}
