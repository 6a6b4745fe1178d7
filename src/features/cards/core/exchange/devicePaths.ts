import { blobHashFromImagePath, cardsBlobRelativePath } from '../records/blobPaths';
import { CardAttachment } from '../records/CardAttachment';

const pathKeys: ReadonlySet<string> = new Set([
  'senderAvatarPath',
  'receiverAvatarPath',
  'chatBackgroundImagePath',
  'stickyBackgroundImagePath',
  'localPath',
  'thumbnailPath',
  'snapshotPath',
]);

/** Far more than any record has. Going through very many levels ends in an error wherever it happens. */
const mostLevels = 100;

/** Of something received only those paths that mean the same file here: stored files and built-in pictures. */
export function withoutDevicePaths<Received>(value: Received, levels?: number): Received;
export function withoutDevicePaths(value: unknown, levels = mostLevels): unknown {
  if (typeof value !== 'object' || value === null) return value;
  if (levels === 0) throw new RangeError(`It has more than ${mostLevels} levels`);
  if (Array.isArray(value)) return value.map((part) => withoutDevicePaths(part, levels - 1));
  const entries = Object.entries(value).map(([key, part]) => {
    return [key, pathKeys.has(key) ? sharedPath(part) : withoutDevicePaths(part, levels - 1)];
  });
  return Object.fromEntries(entries);
}

/** The same attachment keeps the files that this device has of it. */
export function keepDevicePaths(received: CardAttachment | null, stored: CardAttachment | null): CardAttachment | null {
  const portable = (attachment: CardAttachment | null) =>
    JSON.stringify(attachment && CardAttachment.toPortableJson(attachment));
  return portable(received) === portable(stored) ? stored : received;
}

function sharedPath(path: unknown): string | null {
  if (typeof path !== 'string') return null;
  return path.startsWith('builtin:') ? path : cardsBlobRelativePath(blobHashFromImagePath(path));
}
