import { isJsonMap } from '#features/cards/core';
import { type BackupRecords, bundleSchema, isKnownSchema, parseJson, parseJsonBackup } from './backupDocument';
import { decodePreferences } from './backupPreferences';
import { crc32 } from './crc32';
import { SealedFile } from './sealedFile';
import { ZipArchive, type ZipSource } from './ZipArchive';

/** A backup in which everything but the files was read and found sound. */
interface OpenedBackup {
  readonly records: BackupRecords;
  /** The document as it stands in the file. */
  readonly cards: string;
  /** Null for the plain form. */
  readonly bundle: {
    readonly preferences: string;
    readonly archive: ZipArchive;
  } | null;
}

/** More than any user has written; a small archive can unpack to far more. */
const longestText = 1 << 28;

/** Reads a sealed bundle, an open one or a plain document. */
export async function openBackup(file: Blob): Promise<OpenedBackup> {
  const source = (await startsWith(file, 'CVBK')) ? await SealedFile.open(file) : plainSource(file);
  if (!(await startsWith(await beginning(source), 'PK\x03\x04'))) {
    const cards = await readText(source.read(0, source.size), source.size, 'The backup file is not valid JSON');
    return { records: parseJsonBackup(cards), cards, bundle: null };
  }
  const archive = await ZipArchive.open(source).catch(() => {
    throw corrupted();
  });
  const manifest = parseJson(await readEntry(archive, 'manifest.json'), notJson('manifest.json'));
  if (!isJsonMap(manifest)) throw new Error('Backup file manifest.json has an invalid structure');
  const { schema = null } = manifest;
  if (!isKnownSchema(String(schema), bundleSchema)) throw new Error(`Unsupported backup bundle version: ${schema}`);
  const cards = await readEntry(archive, 'cards.json');
  const preferences = await readEntry(archive, 'prefs.json');
  decodePreferences(preferences); // Nothing is restored of a backup with settings that cannot be.
  return { records: parseJsonBackup(cards), cards, bundle: { preferences, archive } };
}

async function readEntry(archive: ZipArchive, name: string): Promise<string> {
  const content = await archive.read(name).catch(() => {
    throw corrupted();
  });
  if (!content) throw new Error(`The backup bundle is missing ${name}`);
  return readText(content, archive.size(name) ?? 0, notJson(name), archive.checksum(name));
}

async function readText(
  content: ReadableStream<Uint8Array>,
  size: number,
  whenNoText: string,
  checksum: number | null = null,
): Promise<string> {
  if (size > longestText) throw corrupted();
  const bytes = await new Response(content).arrayBuffer().catch(() => {
    throw corrupted();
  });
  if (checksum !== null && crc32(new Uint8Array(bytes)) !== checksum) throw corrupted();
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    throw new Error(whenNoText);
  }
}

function plainSource(file: Blob): ZipSource {
  return {
    size: file.size,
    read: (start, end) => file.slice(start, end).stream() as ReadableStream<Uint8Array<ArrayBuffer>>,
  };
}

function beginning(source: ZipSource): Promise<Blob> {
  return new Response(source.read(0, Math.min(4, source.size))).blob();
}

async function startsWith(file: Blob, text: string): Promise<boolean> {
  return (await file.slice(0, text.length).text()) === text;
}

function notJson(name: string): string {
  return `Backup file ${name} is not valid JSON`;
}

function corrupted(): Error {
  return new Error('The backup bundle is corrupted and cannot be decompressed');
}
