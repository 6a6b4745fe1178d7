import type { CardsExchange } from '#features/cards/core';
import type { Clock, FileStore, Remote } from '#platform';
import type { BlobTransfers } from './BlobTransfers';
import { LatestFirst } from './LatestFirst';
import { retryDelayMicros } from './retryDelayMicros';
import type { FilePlace } from './SyncRoute';

/** Browsers have six connections to one server: one is for the other files, one for words. */
const wishesAtOnce = 4;

/** Brings the files of notes along with the notes. */
export class SyncFiles {
  private early: Promise<void> = Promise.resolve();
  private readonly wishes = new LatestFirst(wishesAtOnce);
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
    const { here, missing } = await this.sorted(hashes);
    await this.transfer(place, here, missing);
    if (await this.transfers.findsLoss(place, 'oldest')) await this.transfer(place, here, []);
  }

  /** What the user asks for waits for nothing that is under way, and puts off no other attempt. */
  transferThese(place: FilePlace, hashes: readonly string[]): Promise<void> {
    return this.wishes.run(async () => {
      const { here, missing } = await this.sorted(hashes);
      const { retry } = this;
      await this.transfer(place, here, missing).finally(() => {
        if (this.isLeftOver && retry.failures > 0) this.retry = retry;
      });
    });
  }

  /** The user asked for them while the server is left alone. */
  async defer(hashes: readonly string[]): Promise<void> {
    this.transfers.deferDownloads((await this.sorted(hashes)).missing);
  }

  private get isLeftOver(): boolean {
    return this.transfers.deferredUploads.length + this.transfers.deferredDownloads.length > 0;
  }

  private async transfer(place: FilePlace, sent: readonly string[], fetched: readonly string[]): Promise<void> {
    try {
      await this.transfers.upload(place, sent);
      await this.transfers.download(place, fetched);
    } finally {
      const failures = this.isLeftOver ? this.retry.failures + 1 : 0;
      this.retry = { failures, atMicros: this.clock.now().micros + retryDelayMicros(failures) };
    }
  }

  private async sorted(hashes: readonly string[]) {
    const isHere = await Promise.all(hashes.map((hash) => this.files.has(hash)));
    return { here: hashes.filter((_, index) => isHere[index]), missing: hashes.filter((_, index) => !isHere[index]) };
  }
}
