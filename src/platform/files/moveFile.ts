/** Not yet in the type library, but in all current browsers. Safari takes no name without a folder. */
interface MovableFile extends FileSystemFileHandle {
  move(folder: FileSystemDirectoryHandle, name: string): Promise<void>;
}

/** To another place in the same file system. */
export function moveFile(file: FileSystemFileHandle, folder: FileSystemDirectoryHandle, name: string): Promise<void> {
  return (file as MovableFile).move(folder, name);
}
