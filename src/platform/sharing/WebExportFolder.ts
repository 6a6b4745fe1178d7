import { IndexedTable } from '../database/IndexedTable';
import type { FileFolder } from '../files/FileFolder';
import { WebFileFolder } from '../files/WebFileFolder';
import type { ExportFolder, PickedFolder } from './ExportFolder';

/** Not every browser has these, and the type library knows none of them. */
interface PickableFolder extends FileSystemDirectoryHandle {
  queryPermission(options: { readonly mode: 'readwrite' }): Promise<PermissionState>;
  requestPermission(options: { readonly mode: 'readwrite' }): Promise<PermissionState>;
}
interface FolderPicker {
  showDirectoryPicker?(options: { readonly id: string; readonly mode: 'readwrite' }): Promise<PickableFolder>;
}

const mode = 'readwrite';

/** The browser gives a handle to the folder, which only its own database can keep. */
export class WebExportFolder implements ExportFolder {
  private readonly table = new IndexedTable('export_folder', 'folders');

  get isAvailable(): boolean {
    return 'showDirectoryPicker' in globalThis;
  }

  async pick(): Promise<PickedFolder | null> {
    try {
      const folder = await (globalThis as FolderPicker).showDirectoryPicker?.({ id: 'backups', mode });
      if (!folder) return null;
      const key = crypto.randomUUID();
      await this.table.run('readwrite', (table) => [table.clear(), table.put(folder, key)]); // One folder at a time.
      return { path: folder.name, key };
    } catch (error) {
      if (error instanceof DOMException && error.name === 'AbortError') return null;
      throw error;
    }
  }

  async open(key: string, { isAfterTap }: { readonly isAfterTap: boolean }): Promise<FileFolder | null> {
    const [stored] = await this.table.run('readonly', (table) => [table.get(key)]);
    const folder = stored as PickableFolder | undefined;
    if (!folder) return null;
    let permission = await folder.queryPermission({ mode });
    if (permission === 'prompt' && isAfterTap) permission = await folder.requestPermission({ mode });
    if (permission !== 'granted') return null;
    const opened = new WebFileFolder(folder);
    return opened.list().then(
      () => opened,
      () => null, // It was deleted, or lies on a drive that is not there.
    );
  }
}
