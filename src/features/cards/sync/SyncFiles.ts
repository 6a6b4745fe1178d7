import type { CardsExchange } from '#features/cards/core';
import type { Clock, FileStore, Remote } from '#platform';
import type { BlobTransfers } from './BlobTransfers';
import { retryDelayMicros } from './retryDelayMicros';
import type { FilePlace } from './SyncRoute';

/** Brings the files of notes along with the notes. */
export class SyncFiles {
  private early: Promise<void> = Promise.resolve();
  private retry = { failures: 0, atMicros: 0 };

  constructor(
    private readonly files: Pick<Remote<FileStore>, 'has'>,
    private readonly transfers: BlobTransfers,
    private readonly exchange: CardsExchange,
    private readonly clock: Clock,
  ) {}

  /** Whether something failed, or had not been sent by any device, long enough ago. */
  get isRetryDue(): boolean {
    return this.retry.failures > 0 && this.clock.now().micros >= this.retry.atMicros;
  }

  /** As a native shell tells it; other things that it says are left out. */
  notePart(values: unknown): void {
    const { direction, sha256Hex, fraction } = Object(values) as Readonly<Record<string, unknown>>;
    if (typeof sha256Hex !== 'string' || typeof fraction !== 'number') return;
    const part = Math.min(1, Math.max(0, fraction));
    this.transfers.notePart(String(direction), sha256Hex.trim().toLowerCase(), part);
  }

  /** Those that this device has; the others come from the device that has them. */
  async send(place: FilePlace, hashes: readonly string[]): Promise<void> {
    await this.early.catch(() => {}); // What it could not send is tried again here.
    const { here } = await this.sorted(hashes);
    await this.transfers.upload(place, here);
  }

  /** Before the changes that name them are sent, so that words wait less for photos. */
  sendEarly(place: FilePlace, hashes: readonly string[]): Promise<void> {
    this.early = this.send(place, hashes);
    return this.early;
  }

  /** Where a device has to begin anew, its files may be gone as well. */
  async checkSent(place: FilePlace): Promise<void> {
    await this.transfers.findsLoss(place, 'latest');
  }

  /** Fetches what changes named, and tries again what failed or was not there before. */
  async continue(place: FilePlace, arrived: Iterable<string>): Promise<void> {
    await this.transfer(place, this.transfers.deferredUploads, [...arrived, ...this.transfers.deferredDownloads]);
  }

  /** Sends and fetches whatever devices share: an earlier run of the app may have ended half-way. */
  async reconcile(place: FilePlace): Promise<void> {
    const hashes = this.exchange.listSharedFiles();
    this.transfers.forgetAllBut(hashes);
    await this.transferThese(place, hashes);
  }

  async transferThese(place: FilePlace, hashes: readonly string[]): Promise<void> {
    const { here, missing } = await this.sorted(hashes);
    await this.transfer(place, here, missing);
    if (await this.transfers.findsLoss(place, 'oldest')) await this.transfer(place, here, []);
  }

  private async transfer(place: FilePlace, sent: readonly string[], fetched: readonly string[]): Promise<void> {
    const { transfers } = this;
    try {
      await transfers.upload(place, sent);
      await transfers.download(place, fetched);
    } finally {
      const isLeftOver = transfers.deferredUploads.length + transfers.deferredDownloads.length > 0;
      const failures = isLeftOver ? this.retry.failures + 1 : 0;
      this.retry = { failures, atMicros: this.clock.now().micros + retryDelayMicros(failures) };
    }
  }

  private async sorted(hashes: readonly string[]) {
    const isHere = await Promise.all(hashes.map((hash) => this.files.has(hash)));
    return { here: hashes.filter((_, index) => isHere[index]), missing: hashes.filter((_, index) => !isHere[index]) };
  }
}
