import { blobHashFromImagePath, cardsBlobRelativePath } from './blobPaths';
import { CardAttachment } from './CardAttachment';
import { isJsonMap, type JsonMap } from './valueCoding';

const pathKeys: ReadonlySet<string> = new Set([
  'senderAvatarPath',
  'receiverAvatarPath',
  'chatBackgroundImagePath',
  'stickyBackgroundImagePath',
  'localPath',
  'thumbnailPath',
  'snapshotPath',
]);

/** A received payload with only those paths that mean the same file here: stored files and built-in pictures. */
export function withoutDevicePaths(payload: JsonMap): JsonMap {
  const entries = Object.entries(payload).map(([key, value]) => {
    if (isJsonMap(value)) return [key, withoutDevicePaths(value)];
    return [key, pathKeys.has(key) ? sharedPath(value) : value];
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
