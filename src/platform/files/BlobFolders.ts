/** Where the user's files lie. */
export interface BlobFolders {
  readonly home: FileSystemDirectoryHandle;
  /** Two levels of folders, named by the first digits of the files in them. */
  readonly files: FileSystemDirectoryHandle;
  /** What is still being written. */
  readonly incoming: FileSystemDirectoryHandle;
}

export async function openBlobFolders(root: FileSystemDirectoryHandle): Promise<BlobFolders> {
  const home = await folder(await folder(root, 'cards'), 'blobs');
  const [files, incoming] = await Promise.all([folder(home, 'sha256'), folder(home, 'incoming')]);
  return { home, files, incoming };
}

function folder(parent: FileSystemDirectoryHandle, name: string): Promise<FileSystemDirectoryHandle> {
  return parent.getDirectoryHandle(name, { create: true });
}
