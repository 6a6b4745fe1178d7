/** The names that lead to a folder of the app's own storage. Safari cannot send the folder itself to a worker. */
export async function storedPath(folder: FileSystemDirectoryHandle): Promise<readonly string[]> {
  const path = await (await navigator.storage.getDirectory()).resolve(folder);
  if (!path) throw new Error('The folder does not belong to the app');
  return path;
}

export async function openStoredPath(path: readonly string[]): Promise<FileSystemDirectoryHandle> {
  let folder = await navigator.storage.getDirectory();
  for (const name of path) folder = await folder.getDirectoryHandle(name, { create: true });
  return folder;
}
