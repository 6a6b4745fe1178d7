import { callRemote, type FileStore, openStoredPath, serveCalls } from '#platform';
import type { CardsBackupImportMode, CardsBackupPreview } from './BackupEngine';
import { type BundleOptions, buildBundle } from './buildBundle';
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
  async build(
    content: BackupContent,
    folder: readonly string[],
    options: BundleOptions,
    page: MessagePort,
  ): Promise<string> {
    return buildBundle(content, callRemote<PageFiles>(page).files, await openStoredPath(folder), options);
  },

  async readPreview(file: Blob): Promise<CardsBackupPreview> {
    const { records, bundle } = await openBackup(file);
    return { ...previewFromDocument(records), isBundle: bundle !== null };
  },

  /** `progress` gets how much is done, from 0 to 1. */
  unpack(file: Blob, mode: CardsBackupImportMode, page: MessagePort, progress: MessagePort): Promise<UnpackedBackup> {
    const { files, expected } = callRemote<PageFiles>(page);
    return unpackBackup(file, mode, files, expected, (part) => progress.postMessage(part));
  },
};

export interface BackupWork {
  readonly bundles: typeof bundles;
}

serveCalls<BackupWork>(self, { bundles });
