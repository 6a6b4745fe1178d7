import { type FileStore, OpfsFileStore, UnavailableFileStore } from '#platform';

/**
 * The photos and other files of all notes. What a snapshot names stays when its note is gone. The store's worker tells
 * their `sizes`, unless it could not read them.
 */
export async function openFiles(
  explainError: (error: unknown) => unknown,
  sizes: Map<string, number> | null = null,
): Promise<FileStore> {
  const isInSnapshot = async (hash: string) => (await import('./snapshotFiles')).isInSnapshot(hash);
  const openRoot = () => navigator.storage.getDirectory();
  if (sizes) return new OpfsFileStore(openRoot, sizes, explainError, isInSnapshot);
  try {
    return await OpfsFileStore.open(await openRoot(), explainError, isInSnapshot);
  } catch (error) {
    console.error(error);
    return new UnavailableFileStore(error);
  }
}
