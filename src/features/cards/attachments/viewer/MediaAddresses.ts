import { computed, signal } from '@preact/signals';
import { type CardMessage, normalizeBlobHash } from '#features/cards/core';
import { transferFiles } from '#features/cards/sync';
import type { FileStore } from '#platform';
import { arrived, isFileArriving } from '../adding/arrivingItems';
import { convertedPicture } from '../pictures/convertedPicture';

/** Addresses of the pictures and videos that the viewer shows. They work until it closes. */
export class MediaAddresses {
  private readonly acquired = new Map<string, Promise<string | null>>();
  private readonly known = new Map<string, string>();

  private readonly made: string[] = [];
  private readonly isReleased = signal(false);

  constructor(private readonly files: FileStore) {}

  /** The whole picture or video. */
  full(item: CardMessage): Promise<string | null> {
    return this.find(item, 'blobHash');
  }

  /** The same, fetched from the server if need be. */
  async fetched(item: CardMessage): Promise<string | null> {
    const url = await this.full(item);
    const hash = fileHash(item);
    const transfer = transferFiles.peek();
    if (url || !hash || !transfer) return url;
    await transfer([hash]);
    return this.full(item);
  }

  /** The same as soon as it is on this device, however long that takes; null when the viewer closes before. */
  async awaited(item: CardMessage): Promise<string | null> {
    const hash = fileHash(item);
    if (!hash) return null;
    const isOver = computed(() => this.isReleased.value || this.files.has(hash));
    await new Promise<void>((resolve) => void isOver.subscribe((isSo) => isSo && resolve()));
    return this.full(item);
  }

  /** The small picture that is shown until the whole one is there. */
  async small(item: CardMessage): Promise<string | null> {
    const url = await this.find(item, 'thumbnailHash');
    if (url) this.known.set(item.id, url);
    return url;
  }

  /** The small picture's address, once it was asked for. */
  knownSmall({ id }: CardMessage): string | null {
    return this.known.get(id) ?? null;
  }

  /** A photo that this browser does not know, in a form that it does. Takes a second or two. */
  async converted({ attachment }: CardMessage): Promise<string | null> {
    const hash = attachment?.type === 'image' && normalizeBlobHash(attachment.blobHash);
    const picture = hash && (await convertedPicture(this.files, hash));
    if (!picture || this.isReleased.peek()) return null;
    const url = URL.createObjectURL(picture);
    this.made.push(url);
    return url;
  }

  release(): void {
    this.isReleased.value = true;
    for (const url of this.made) URL.revokeObjectURL(url);
    for (const url of this.acquired.values()) void url.then((found) => found && this.files.releaseUrl(found));
    this.acquired.clear();
  }

  private async find({ attachment }: CardMessage, key: 'blobHash' | 'thumbnailHash'): Promise<string | null> {
    if (attachment?.type !== 'image' && attachment?.type !== 'video') return null;
    const isUnknownHere = /hei[cf]/i.test(attachment.mimeType ?? ''); // These are seen once they were converted.
    if (isFileArriving(attachment) && !isUnknownHere)
      return key === 'blobHash' || attachment.type === 'image' ? attachment.localPath : null;
    const stored = await arrived(attachment);
    const hash = stored && normalizeBlobHash(stored[key]);
    if (!hash || this.isReleased.peek() || !this.files.has(hash)) return null;
    const isPlayed = stored.type === 'video' && key === 'blobHash';
    const url = this.acquired.get(hash) ?? this.files.acquireUrl(hash, isPlayed ? playedAs(stored.mimeType) : '');
    this.acquired.set(hash, url);
    return url.catch(() => null);
  }
}

function fileHash({ attachment }: CardMessage): string | null {
  return attachment && 'blobHash' in attachment ? normalizeBlobHash(attachment.blobHash) : null;
}

/** Films of some phones are the same inside, but browsers refuse their name. */
function playedAs(mimeType: string | null): string {
  return mimeType === 'video/quicktime' ? 'video/mp4' : (mimeType ?? '');
}
