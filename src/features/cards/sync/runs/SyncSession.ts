import type { CardsExchange } from '#features/cards/core';
import { type Clock, errorText, type Sql } from '#platform';
import { IncompleteHistory } from '../folder/PeerHistories';
import { concernsServer } from '../remote/isFailure';
import type { OnTaken, SyncRequest, SyncRoute } from '../remote/SyncRoute';
import type { CardsSyncSettings } from '../settings/CardsSyncSettings';
import type { CardsSyncSettingsStore } from '../settings/CardsSyncSettingsStore';
import type { SyncFiles } from '../transfers/SyncFiles';

export interface SyncSessionServices {
  readonly sql: Sql;
  readonly clock: Clock;
  readonly exchange: CardsExchange;
  readonly settings: CardsSyncSettingsStore;
  readonly files: SyncFiles;
}

/** What a cycle does over one way to the other devices, and what it remembers until the next one. */
export class SyncSession {
  private readonly route: SyncRoute;
  private hasArrivals = false;
  /** Those that changes of other devices named and nobody has fetched yet. */
  private arrivedFiles = new Set<string>();
  private isFirstTransfer = true;

  constructor(
    readonly connected: CardsSyncSettings,
    private readonly services: SyncSessionServices,
    openRoute: (onTaken: OnTaken) => SyncRoute,
  ) {
    this.route = openRoute((operations) => {
      this.hasArrivals ||= operations.length > 0;
      for (const hash of services.exchange.filesOf(operations)) this.arrivedFiles.add(hash);
    });
  }

  get limitShares(): number {
    return this.route.limitShares;
  }

  /** Costs one request. */
  hasNews(): Promise<boolean> {
    return this.route.hasNews();
  }

  /** Those of changes that wait to be sent. */
  async sendFilesEarly(hashes: readonly string[]): Promise<void> {
    if (this.route.isJoined) await this.services.files.sendEarly(this.route.files, hashes);
  }

  /** Whether changes wait that could go now. */
  async hasReadyChanges(): Promise<boolean> {
    const { files, exchange } = this.services;
    const waiting = exchange.listPendingOperations(Number.MAX_SAFE_INTEGER);
    return (await files.heldAmong(this.route.files, waiting)).length < waiting.length;
  }

  /**
   * What the changes so far named, and what failed before; or, as at first, all files that devices share. `publish` sends the
   * changes that waited for theirs.
   */
  async transferFiles(all: boolean, publish: () => Promise<unknown>): Promise<void> {
    const { files } = this.services;
    const { arrivedFiles } = this;
    this.arrivedFiles = new Set();
    const isWhole = all || this.isFirstTransfer;
    this.isFirstTransfer = false;
    await (isWhole
      ? files.reconcile(this.route.files, publish)
      : files.continue(this.route.files, arrivedFiles, publish));
  }

  /** Those that the user asks for. */
  async transferThese(hashes: readonly string[]): Promise<void> {
    await this.services.files.transferThese(this.route.files, hashes);
  }

  /** Gives whether changes of other devices arrived. A server without room for more still tells what others wrote. */
  async run(request: SyncRequest): Promise<boolean> {
    this.hasArrivals = false;
    await this.route.begin(request);
    let pushFailure: unknown = null;
    if (request.pushes) {
      try {
        await this.push();
      } catch (error) {
        if (concernsServer(error) || !request.pulls) throw error;
        pushFailure = error;
      }
    }
    if (request.pulls) await this.pull(request.readsAllHeads);
    if (pushFailure) throw pushFailure;
    if (request.pushes && request.pulls) await this.route.tidy();
    return this.hasArrivals;
  }

  private async push(): Promise<void> {
    const { settings, clock } = this.services;
    try {
      await this.route.send();
      settings.updateStatus({ lastPushedAt: clock.now(), lastPushError: null });
    } catch (error) {
      settings.updateStatus({ lastPushError: errorText(error) });
      throw error;
    }
  }

  private async pull(readsAllHeads: boolean): Promise<void> {
    const { settings, clock } = this.services;
    try {
      const lastWarning = await this.route.receive(readsAllHeads).catch((error) => {
        if (error instanceof IncompleteHistory) return error.message; // Only that device can mend it.
        throw error;
      });
      settings.updateStatus({ lastPulledAt: clock.now(), lastPullError: null, lastWarning });
    } catch (error) {
      settings.updateStatus({ lastPullError: errorText(error) });
      throw error;
    }
  }
}
