import type { CardsExchange } from '#features/cards/core';
import { type Clock, errorText, type Sql } from '#platform';
import { CardsSyncSettings } from './CardsSyncSettings';
import type { CardsSyncSettingsStore } from './CardsSyncSettingsStore';
import { concernsServer, isFailure } from './isFailure';
import { PeerHistories } from './PeerHistories';
import { PublishedHistory } from './PublishedHistory';
import type { SyncEventLog } from './SyncEventLog';
import type { SyncFiles } from './SyncFiles';
import { ensureRemoteFormat, listHeads, type RemoteHeads, type SyncFolder } from './SyncFolder';
import type { SyncRemote } from './SyncRemote';
import type { CardsSyncRunProgress } from './SyncService';
import { SyncTargetState } from './SyncTargetState';

export interface SyncRequest {
  readonly reason: string;
  readonly pushes: boolean;
  readonly pulls: boolean;
  /** Not only the heads that moved since they were read. */
  readonly readsAllHeads: boolean;
}

export interface SyncSessionServices {
  readonly sql: Sql;
  readonly clock: Clock;
  readonly exchange: CardsExchange;
  readonly settings: CardsSyncSettingsStore;
  readonly connect: (settings: CardsSyncSettings) => SyncRemote;
  readonly files: SyncFiles;
}

type Tell = (stage: CardsSyncRunProgress['stage'], completed?: number, total?: number) => void;

/** What a cycle does with one folder on one server, and what it remembers until the next one. */
export class SyncSession {
  private readonly folder: SyncFolder;
  private readonly published: PublishedHistory;
  private readonly peers: PeerHistories;
  private isFormatChecked = false;
  private hasArrivals = false;
  /** Those that changes of other devices named and nobody has fetched yet. */
  private arrivedFiles = new Set<string>();

  constructor(
    readonly connected: CardsSyncSettings,
    private readonly services: SyncSessionServices,
    private readonly record: SyncEventLog['record'],
    private readonly tell: Tell,
  ) {
    const { sql, clock, exchange, files, connect } = services;
    const target = CardsSyncSettings.syncTarget(connected);
    const state = new SyncTargetState(sql, clock, target);
    this.folder = { remote: connect(connected), target, state, deviceFolder: `device-${exchange.deviceId}`, record };
    this.peers = new PeerHistories(this.folder, exchange, clock, (operations) => {
      this.hasArrivals ||= operations.length > 0;
      for (const hash of exchange.filesOf(operations)) this.arrivedFiles.add(hash);
    });
    const takeBack = this.peers.takeBack.bind(this.peers);
    this.published = new PublishedHistory(this.folder, exchange, clock, files, takeBack);
  }

  /** Costs one request. */
  hasNews(): Promise<boolean> {
    return this.peers.hasNews();
  }

  /** Those of changes that wait to be sent. */
  async sendFilesEarly(hashes: readonly string[]): Promise<void> {
    if (this.folder.state.isBootstrapped) await this.services.files.sendEarly(this.folder, hashes);
  }

  /** What the changes so far named, and what failed before; or all files that devices share. */
  async transferFiles(all: boolean): Promise<void> {
    const { files } = this.services;
    const { arrivedFiles } = this;
    this.arrivedFiles = new Set();
    await (all ? files.reconcile(this.folder) : files.continue(this.folder, arrivedFiles));
  }

  /** Those that the user asks for. */
  async transferThese(hashes: readonly string[]): Promise<void> {
    await this.services.files.reconcile(this.folder, hashes);
  }

  /** Gives whether changes of other devices arrived. A server without room for more still tells what others wrote. */
  async run(request: SyncRequest): Promise<boolean> {
    this.hasArrivals = false;
    const heads = request.pulls ? await listHeads(this.folder.remote) : null;
    // What this device is about to give up may be what others rely on, so it goes there first.
    if (heads && !(await this.published.isFoundAmong(heads))) this.forgetPublished();
    let pushFailure: unknown = null;
    if (request.pushes) {
      try {
        await this.push();
      } catch (error) {
        if (concernsServer(error) || !heads) throw error;
        pushFailure = error;
      }
    }
    if (heads) await this.pull(heads, request.readsAllHeads);
    if (pushFailure) throw pushFailure;
    if (request.pushes && heads) await this.published.compactIfDue();
    return this.hasArrivals;
  }

  private async push(): Promise<void> {
    const { settings, clock } = this.services;
    try {
      await this.sendAll().catch((error) => {
        if (!isFailure(error, 'missing', 'changed')) throw error;
        this.forgetPublished();
        return this.sendAll();
      });
      settings.updateStatus({ lastPushedAt: clock.now(), lastPushError: null });
    } catch (error) {
      settings.updateStatus({ lastPushError: errorText(error) });
      throw error;
    }
  }

  /** The server holds something else than this device believes. */
  private forgetPublished(): void {
    this.isFormatChecked = false;
    this.published.forgetPrepared();
  }

  private async sendAll(): Promise<void> {
    await this.checkFormat();
    this.record('v2_push_start');
    this.tell('pushing');
    await this.published.prepare();
    while (await this.published.push());
  }

  private async pull(heads: RemoteHeads, readsAllHeads: boolean): Promise<void> {
    const { settings, clock, exchange } = this.services;
    try {
      await this.checkFormat();
      this.record('v2_pull_start');
      this.tell('pulling');
      const { peerCount, untrustedCount } = await this.peers.pull(heads, readsAllHeads, (completed, total) =>
        this.tell('pulling', completed, total),
      );
      if (peerCount > untrustedCount) exchange.removeStarters();
      const lastWarning =
        untrustedCount > 0
          ? `Partial sync: ${untrustedCount} of ${peerCount} peer head(s) failed hash verification. Their latest changes will be picked up once they re-publish.`
          : null;
      settings.updateStatus({ lastPulledAt: clock.now(), lastPullError: null, lastWarning });
    } catch (error) {
      settings.updateStatus({ lastPullError: errorText(error) });
      throw error;
    }
  }

  private async checkFormat(): Promise<void> {
    if (!this.isFormatChecked) await ensureRemoteFormat(this.folder, this.services.clock);
    this.isFormatChecked = true;
  }
}
