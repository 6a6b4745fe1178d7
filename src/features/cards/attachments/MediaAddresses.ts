import { type CardMessage, normalizeBlobHash } from '#features/cards/core';
import type { FileStore } from '#platform';

/** Addresses of the pictures and videos that the viewer shows. They work until it closes. */
export class MediaAddresses {
  private readonly acquired = new Map<string, Promise<string | null>>();
  private readonly known = new Map<string, string>();

  constructor(private readonly files: FileStore) {}

  /** The whole picture or video. */
  full({ attachment }: CardMessage): Promise<string | null> {
    if (attachment?.type !== 'image' && attachment?.type !== 'video') return Promise.resolve(null);
    const { localPath, blobHash, mimeType } = attachment;
    if (localPath?.startsWith('blob:')) return Promise.resolve(localPath); // It is still being taken in.
    const playedAs = mimeType === 'video/quicktime' ? 'video/mp4' : mimeType; // The same inside; browsers refuse the other name.
    return this.acquire(blobHash, playedAs ?? '');
  }

  /** The small picture that is shown until the whole one is there. */
  async small(item: CardMessage): Promise<string | null> {
    const hash = smallHash(item);
    const url = await this.acquire(hash);
    if (hash && url) this.known.set(hash, url);
    return url;
  }

  /** The small picture's address, once it was asked for. */
  knownSmall(item: CardMessage): string | null {
    return this.known.get(smallHash(item) ?? '') ?? null;
  }

  release(): void {
    for (const url of this.acquired.values()) void url.then((found) => found && this.files.releaseUrl(found));
    this.acquired.clear();
  }

  private acquire(value: string | null, mimeType?: string): Promise<string | null> {
    const hash = normalizeBlobHash(value);
    if (!hash || !this.files.has(hash)) return Promise.resolve(null);
    const url = this.acquired.get(hash) ?? this.files.acquireUrl(hash, mimeType).catch(() => null);
    this.acquired.set(hash, url);
    return url;
  }
}

function smallHash({ attachment }: CardMessage): string | null {
  return attachment && 'thumbnailHash' in attachment ? normalizeBlobHash(attachment.thumbnailHash) : null;
}
