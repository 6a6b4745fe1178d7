import { type FileStore, formatTime, moveFile, type Remote, Time, writeInPlace } from '#platform';
import { bundleSchema, documentSchema } from './backupDocument';
import { checkSpace } from './checkSpace';
import { openBackup } from './openBackup';
import { sealFile } from './sealedFile';
import { fileListName } from './snapshotFiles';
import { unfinishedName } from './snapshotFolder';
import type { BackupContent } from './writeBackupContent';
import { type ZipEntry, zipStream } from './zipStream';

export interface BundleOptions {
  readonly prefix: string;
  /** Names photos and other files instead of holding them. */
  readonly isSnapshot: boolean;
}

/** Writes a sealed bundle into the folder and gives its name. It has that name only when it was read and found complete. */
export async function buildBundle(
  content: BackupContent,
  files: Remote<FileStore>,
  folder: FileSystemDirectoryHandle,
  { prefix, isSnapshot }: BundleOptions,
): Promise<string> {
  const handle = await folder.getFileHandle(unfinishedName, { create: true });
  try {
    const entries = await entriesOf(content, isSnapshot ? [] : await readFiles(content, files));
    await checkSpace(entries.reduce((sum, { content }) => sum + content.size, 0));
    const file = await writeInPlace(handle, (target) => sealFile(zipStream(entries), target));
    const { threads, messages, templates } = (await openBackup(file)).records;
    const { cardCount, itemCount, templateCount } = content.counts;
    if (threads.length !== cardCount || messages.length !== itemCount || templates.length !== templateCount)
      throw new Error('The backup file is incomplete');
    const name = `${prefix}_${timeStamp(new Date())}.cvbackup`;
    if (isSnapshot) await writeFileList(folder, name, content.files);
    await moveFile(handle, folder, name);
    return name;
  } catch (error) {
    await folder.removeEntry(unfinishedName).catch(() => {});
    throw error;
  }
}

async function writeFileList(
  folder: FileSystemDirectoryHandle,
  name: string,
  hashes: readonly string[],
): Promise<void> {
  const handle = await folder.getFileHandle(fileListName(name), { create: true });
  const text = new TextEncoder().encode(hashes.join('\n'));
  await writeInPlace(handle, async (target) => void target.write(text, { at: 0 }));
}

async function readFiles(content: BackupContent, files: Remote<FileStore>): Promise<readonly ZipEntry[]> {
  const blobs: ZipEntry[] = [];
  for (const hash of content.files) {
    const file = await files.read(hash);
    if (file) blobs.push({ name: `blobs/${hash}`, content: file, isCompressed: false });
  }
  return blobs;
}

function entriesOf(content: BackupContent, blobs: readonly ZipEntry[]): readonly ZipEntry[] {
  const { cardCount, itemCount, templateCount } = content.counts;
  const manifest = {
    schema: bundleSchema,
    exportedAt: formatTime(Time.fromDate(new Date())),
    cardsSchema: documentSchema,
    threadCount: cardCount,
    messageCount: itemCount,
    templateCount,
    prefsKeyCount: content.preferenceCount,
    blobCount: blobs.length,
    mediaFileCount: 0, // All pictures are among the blobs by now.
  };
  return [
    { name: 'manifest.json', content: new Blob([JSON.stringify(manifest)]), isCompressed: true },
    { name: 'cards.json', content: content.cards, isCompressed: true },
    { name: 'prefs.json', content: new Blob([content.preferences]), isCompressed: true },
    ...blobs,
  ];
}

/** 20260305_090500, by the clock on the wall. */
function timeStamp(date: Date): string {
  return formatTime(Time.fromDate(date)).slice(0, 19).replace(/[-:]/g, '').replace('T', '_');
}
