import {
  blobHashesIn,
  CardAttachment,
  cardsBlobRelativePath,
  normalizeBlobHash,
  type OnRestoredPart,
} from '#features/cards/core';
import { type FileStore, type Remote, writeInPlace } from '#platform';
import type { CardsBackupImportMode, LackingFiles } from './BackupEngine';
import type { RestoredContent } from './BackupStore';
import type { BackupRecords } from './backupDocument';
import { checkSpace } from './checkSpace';
import { safeMediaRelativePath } from './mediaPaths';
import { openBackup } from './openBackup';
import { openTemporaryFolder } from './temporaryFolder';
import type { ZipArchive } from './ZipArchive';

const unpackedName = 'unpacked';

/** Learns which files will come, to take them away again when the rest of the restore does not follow. */
export interface ExpectedFiles {
  expect(hashes: readonly string[]): void;
}

export interface UnpackedBackup extends LackingFiles {
  readonly content: RestoredContent;
}

interface WantedFile {
  readonly name: string;
  /** Of a file from the attachment store. */
  readonly hash: string | null;
  /** Of a picture as earlier versions kept it. */
  readonly mediaPath: string | null;
}

/** Checks the whole backup, then adds its files to those of this device. The rest of it is still to be restored. */
export async function unpackBackup(
  backup: Blob,
  mode: CardsBackupImportMode,
  files: Remote<FileStore>,
  expected: Remote<ExpectedFiles>,
  onPart: OnRestoredPart = () => {},
): Promise<UnpackedBackup> {
  const { records, cards, bundle } = await openBackup(backup);
  const pictures = new Map<string, string>();
  const content = { cards: new Blob([cards]), preferences: bundle?.preferences ?? null, pictures };
  const known = new Set([
    ...(await files.list()),
    ...(bundle?.archive.names ?? []).map((name) => name.split('/').at(-1)),
  ]);
  const missingFileCount = [...wholeFiles(records)].filter((hash) => !known.has(hash)).length;
  if (!bundle) return { content, damagedFileCount: 0, missingFileCount };
  const { archive, preferences } = bundle;
  const lacking: WantedFile[] = [];
  for (const file of wantedFiles(archive, mode === 'overwrite' ? [cards, preferences] : [cards])) {
    if (!file.hash || !(await files.has(file.hash))) lacking.push(file);
  }
  const size = lacking.reduce((sum, { name }) => sum + (archive.size(name) ?? 0), 0);
  await checkSpace(size);
  await expected.expect(lacking.flatMap(({ hash }) => hash ?? []));
  const folder = await openTemporaryFolder();
  let damagedFileCount = 0;
  let unpackedSize = 0;
  for (const { name, hash, mediaPath } of lacking) {
    const file = await unpackFile(archive, name, folder);
    const stored = file && (await files.add(file, hash ?? undefined).catch(nullWhenDamaged));
    if (!stored) damagedFileCount++;
    else if (mediaPath) pictures.set(mediaPath, cardsBlobRelativePath(stored.hash) ?? mediaPath);
    unpackedSize += archive.size(name) ?? 0;
    onPart(unpackedSize / Math.max(1, size));
  }
  await folder.removeEntry(unpackedName).catch(() => {}); // Often no file was lacking.
  return { content, damagedFileCount, missingFileCount };
}

/** What the cards show, without the small pictures that stand for photos and videos. */
function wholeFiles({ threads, messages, templates }: BackupRecords): ReadonlySet<string> {
  const attached = messages.flatMap(({ attachment }) => CardAttachment.referencedBlobHashes(attachment).slice(0, 1));
  const looks = [
    threads.map((card) => card.chatSettings),
    templates.map((template) => template.stickyBackgroundImagePath),
  ];
  return new Set([...attached, ...blobHashesIn(JSON.stringify(looks))]);
}

/** Only what the backup's own texts name. */
function wantedFiles(archive: ZipArchive, texts: readonly string[]): readonly WantedFile[] {
  const hashes = new Set(texts.flatMap(blobHashesIn));
  return archive.names.flatMap((name): WantedFile | [] => {
    const hash = name.startsWith('blobs/') ? normalizeBlobHash(name.split('/').at(-1)) : null;
    if (hash) return hashes.has(hash) ? { name, hash, mediaPath: null } : [];
    const mediaPath = name.startsWith('media/') ? safeMediaRelativePath(name.slice('media/'.length)) : null;
    return mediaPath && texts.some((text) => text.includes(mediaPath)) ? { name, hash, mediaPath } : [];
  });
}

/**
 * Null when it is damaged. Each takes the place of the one before: as blobs, the browser would keep them all in memory for
 * a long time.
 */
async function unpackFile(archive: ZipArchive, name: string, folder: FileSystemDirectoryHandle): Promise<File | null> {
  const pieces = (await archive.read(name).catch(() => null))?.getReader();
  if (!pieces) return null;
  const handle = await folder.getFileHandle(unpackedName, { create: true });
  let isDamaged = false;
  const file = await writeInPlace(handle, async (target) => {
    const next = () =>
      pieces.read().catch(() => {
        isDamaged = true;
        return null;
      });
    let size = 0;
    for (let piece = await next(); piece?.value; piece = await next()) size += target.write(piece.value, { at: size });
  });
  return isDamaged ? null : file;
}

function nullWhenDamaged(error: Error): null {
  if (error.name !== 'DataError') throw error;
  return null;
}
