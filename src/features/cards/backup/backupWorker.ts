import { callRemote, type FileStore, openStoredPath, serveCalls } from '#platform';
import type { CardsBackupImportMode, CardsBackupPreview } from './BackupEngine';
import { buildBundle } from './buildBundle';
import { openBackup } from './openBackup';
import { previewFromDocument } from './previewFromDocument';
import { type ExpectedFiles, type UnpackedBackup, unpackBackup } from './unpackBackup';
import type { BackupContent } from './writeBackupContent';

/** What the page offers at its end of the port. */
export interface PageFiles {
  readonly files: FileStore;
  readonly expected: ExpectedFiles;
}

const bundles = {
  async build(content: BackupContent, folder: readonly string[], prefix: string, page: MessagePort): Promise<string> {
    return buildBundle(content, callRemote<PageFiles>(page).files, await openStoredPath(folder), prefix);
  },

  async readPreview(file: Blob): Promise<CardsBackupPreview> {
    const { records, bundle } = await openBackup(file);
    const preview = previewFromDocument(records);
    if (!bundle) return preview;
    const count = (key: string, counted: number) => {
      const stated = bundle.manifest[key] ?? counted;
      if (typeof stated !== 'number') throw new Error('Backup file manifest.json has an invalid structure');
      return Math.trunc(stated);
    };
    return {
      ...preview,
      cardCount: count('threadCount', preview.cardCount),
      itemCount: count('messageCount', preview.itemCount),
      templateCount: count('templateCount', preview.templateCount),
      isBundle: true,
    };
  },

  unpack(file: Blob, mode: CardsBackupImportMode, page: MessagePort): Promise<UnpackedBackup> {
    const { files, expected } = callRemote<PageFiles>(page);
    return unpackBackup(file, mode, files, expected);
  },
};

export interface BackupWork {
  readonly bundles: typeof bundles;
}

serveCalls<BackupWork>(self, { bundles });
