import { blobHashesIn } from '#features/cards/core';
import { WebFileFolder } from '#platform';
import { backupPrefixes, isBackupName } from './backupNames';
import { openSnapshotFolder } from './snapshotFolder';

// A snapshot names its photos and other files instead of holding them: they stay in the app as long as it does. Their list
// lies beside it, because notes and settings may be what was lost.

const ending = '.files';

export const fileListName = (snapshot: string) => `${snapshot}${ending}`;

let beingMade: ReadonlySet<string> = new Set();
let reading: Promise<ReadonlySet<string>> | null = null;

/** The files that a snapshot is about to name stay until its list does that; one is made at a time. */
export async function withKeptFiles<Result>(hashes: readonly string[], make: () => Promise<Result>): Promise<Result> {
  beingMade = new Set(hashes);
  try {
    return await make();
  } finally {
    beingMade = new Set();
  }
}

/** A file in a snapshot is not to be removed, though no note has it any more. */
export async function isInSnapshot(hash: string): Promise<boolean> {
  if (beingMade.has(hash)) return true;
  reading ??= readAll().finally(() => {
    reading = null; // Many files go at once, and the next ones may be asked for by another tab's app.
  });
  return (await reading).has(hash);
}

async function readAll(): Promise<ReadonlySet<string>> {
  const folder = new WebFileFolder(await openSnapshotFolder(await navigator.storage.getDirectory()));
  const names = (await folder.list()).filter((name) => isBackupName(name, backupPrefixes.snapshot));
  return new Set((await Promise.all(names.map((name) => readFileList(folder, name)))).flat());
}

/** Empty for those that earlier versions made: they hold their files. */
export async function readFileList(folder: WebFileFolder, snapshot: string): Promise<readonly string[]> {
  const list = await folder.read(fileListName(snapshot)).catch((error: Error) => {
    if (error.name !== 'NotFoundError') throw error;
    return null;
  });
  return list ? blobHashesIn(await list.text()) : [];
}

/** Of snapshots that were never finished, or are gone. */
export async function removeLeftFileLists(folder: FileSystemDirectoryHandle): Promise<void> {
  const files = new WebFileFolder(folder);
  const names = new Set(await files.list());
  const left = [...names].filter((name) => name.endsWith(ending) && !names.has(name.slice(0, -ending.length)));
  await Promise.all(left.map((name) => files.remove(name)));
}
