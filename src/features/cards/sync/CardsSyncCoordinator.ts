import type { CardsExchange } from '#features/cards/core';
import { type Clock, errorText, formatTime, type Preferences, parseTime, type Sql } from '#platform';
import { CardsSyncSettings } from './CardsSyncSettings';
import type { CardsSyncSettingsStore } from './CardsSyncSettingsStore';
import { concernsServer, isFailure } from './isFailure';
import { PeerHistories } from './PeerHistories';
import { PublishedHistory } from './PublishedHistory';
import { SyncEventLog } from './SyncEventLog';
import type { SyncFiles } from './SyncFiles';
import { ensureRemoteFormat, type SyncFolder } from './SyncFolder';
import { RemoteFailure, type SyncRemote } from './SyncRemote';
import type { CardsSyncRunProgress } from './SyncService';
import { SyncTargetState } from './SyncTargetState';

const blockedUntilKey = 'cards_webdav_sync_blocked_until_v1';
const pauseMicros = 5 * 60_000_000;
const longestPauseMicros = 24 * 3_600_000_000;
const idle: CardsSyncRunProgress = { stage: 'idle', completed: null, total: null, transfers: null };

export interface SyncRequest {
  readonly reason: string;
  readonly pushes: boolean;
  readonly pulls: boolean;
  /** Not only the heads that moved since they were read. */
  readonly readsAllHeads: boolean;
}

export interface CardsSyncServices {
  readonly sql: Sql;
  readonly clock: Clock;
  readonly preferences: Preferences;
  readonly exchange: CardsExchange;
  readonly settings: CardsSyncSettingsStore;
  readonly connect: (settings: CardsSyncSettings) => SyncRemote;
  readonly files: SyncFiles;
  readonly onProgress?: (progress: CardsSyncRunProgress) => void;
}

interface Connection {
  readonly settings: CardsSyncSettings;
  readonly folder: SyncFolder;
  readonly published: PublishedHistory;
  readonly peers: PeerHistories;
  isFormatChecked: boolean;
}

/** Runs synchronisation: one cycle at a time, and all that was asked for meanwhile in the next one. */
export class CardsSyncCoordinator {
  readonly events: SyncEventLog;
  private connection: Connection | null = null;
  private running: Promise<boolean> | null = null;
  private next: { readonly request: SyncRequest; readonly cycle: Promise<boolean> } | null = null;
  private progress = idle;
  private hasArrivals = false;
  /** Those that changes of other devices named and nobody has fetched yet. */
  private arrivedFiles = new Set<string>();
  /** Ends when the files of all cycles so far were tried. */
  transfers: Promise<void> = Promise.resolve();

  constructor(private readonly services: CardsSyncServices) {
    this.events = new SyncEventLog(services.clock);
  }

  /** Rejects with what went wrong. Resolves to whether changes of other devices arrived. */
  run(request: SyncRequest): Promise<boolean> {
    if (!this.running) {
      this.running = this.runCycle(request).finally(() => {
        this.running = null;
      });
      return this.running;
    }
    const cycle = this.next?.cycle ?? this.running.catch(() => {}).then(() => this.runNext());
    this.next = {
      request: this.next ? joined(this.next.request, request) : { ...request, reason: 'coalesced' },
      cycle,
    };
    return cycle;
  }

  /** Costs one request, and none while the server wants a pause. */
  async hasNews(): Promise<boolean> {
    if (this.running || this.remainingPauseMicros() > 0) return false;
    const connection = this.connectTo(await this.services.settings.load());
    return connection !== null && (await connection.peers.hasNews());
  }

  private runNext(): Promise<boolean> {
    const { next } = this;
    this.next = null;
    return next ? this.run(next.request) : Promise.resolve(false);
  }

  private async runCycle(request: SyncRequest): Promise<boolean> {
    const { clock, settings } = this.services;
    const startedAt = clock.nowMicros();
    const durationMs = () => Math.round((clock.nowMicros() - startedAt) / 1000);
    const { reason, pushes, pulls } = request;
    this.events.record('cycle_start', { reason, pushOnly: !pulls, pullOnly: !pushes });
    const connection = this.connectTo(await settings.load());
    if (!connection) return false;
    const pause = this.remainingPauseMicros();
    if (pause > 0) {
      this.events.record('cycle_blocked', { blockedUntil: this.services.preferences.getText(blockedUntilKey) });
      throw new RemoteFailure('later', 'The server asked for a pause', pause / 1000);
    }
    try {
      this.tell('preparing');
      this.hasArrivals = false;
      await this.runSteps(connection, request);
      settings.updateStatus({ lastSyncedAt: clock.now(), lastError: null });
      this.events.record('cycle_completed', { reason, durationMs: durationMs(), ranPush: pushes, ranPull: pulls });
      this.tell('completed');
      this.beginTransfers(connection, request.readsAllHeads);
      return this.hasArrivals;
    } catch (error) {
      const text = errorText(error);
      const { stage } = this.progress;
      this.events.record('cycle_error', { reason, stage, durationMs: durationMs(), error: text });
      if (isFailure(error, 'later')) this.pause(error.retryAfterMillis);
      settings.updateStatus({ lastError: text });
      this.tell('failed');
      throw error;
    }
  }

  /** Files that failed or were missing, once enough time has passed. */
  async retryFiles(): Promise<void> {
    if (!this.services.files.isRetryDue || this.remainingPauseMicros() > 0) return;
    const connection = this.connectTo(await this.services.settings.load());
    if (connection) this.beginTransfers(connection, false);
  }

  /** Words do not wait for photos: the next cycle may run meanwhile. */
  private beginTransfers(connection: Connection, isComplete: boolean): void {
    this.transfers = this.transfers.then(() => this.transferFiles(connection, isComplete));
  }

  private async transferFiles({ folder }: Connection, isComplete: boolean): Promise<void> {
    const { files } = this.services;
    const { arrivedFiles } = this;
    this.arrivedFiles = new Set();
    try {
      await (isComplete ? files.reconcile(folder) : files.continue(folder, arrivedFiles));
    } catch (error) {
      if (isFailure(error, 'later')) this.pause(error.retryAfterMillis); // The rest is tried again by itself.
    }
  }

  /** A server without room for more still tells what others wrote. */
  private async runSteps(connection: Connection, request: SyncRequest): Promise<void> {
    let pushFailure: unknown = null;
    if (request.pushes) {
      try {
        await this.push(connection);
      } catch (error) {
        if (concernsServer(error) || !request.pulls) throw error;
        pushFailure = error;
      }
    }
    if (request.pulls) await this.pull(connection, request.readsAllHeads);
    if (pushFailure) throw pushFailure;
    if (request.pushes && request.pulls) await connection.published.compactIfDue();
  }

  private async push(connection: Connection): Promise<void> {
    const { settings, clock } = this.services;
    try {
      await this.sendAll(connection).catch((error) => {
        if (!isFailure(error, 'missing', 'changed')) throw error;
        connection.isFormatChecked = false;
        connection.published.forgetPrepared();
        return this.sendAll(connection);
      });
      settings.updateStatus({ lastPushedAt: clock.now(), lastPushError: null });
    } catch (error) {
      settings.updateStatus({ lastPushError: errorText(error) });
      throw error;
    }
  }

  private async sendAll(connection: Connection): Promise<void> {
    await this.checkFormat(connection);
    this.events.record('v2_push_start');
    this.tell('pushing');
    await connection.published.prepare();
    while (await connection.published.push());
  }

  private async pull(connection: Connection, readsAllHeads: boolean): Promise<void> {
    const { settings, clock } = this.services;
    try {
      await this.checkFormat(connection);
      this.events.record('v2_pull_start');
      this.tell('pulling');
      const { peerCount, untrustedCount } = await connection.peers.pull(readsAllHeads, (completed, total) =>
        this.tell('pulling', completed, total),
      );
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

  private async checkFormat(connection: Connection): Promise<void> {
    if (!connection.isFormatChecked) await ensureRemoteFormat(connection.folder, this.services.clock);
    connection.isFormatChecked = true;
  }

  /** Null while synchronisation is off or not set up. */
  private connectTo(settings: CardsSyncSettings): Connection | null {
    if (!settings.enabled || !CardsSyncSettings.isConfigured(settings)) return null;
    const { connection } = this;
    if (connection && JSON.stringify(connection.settings) === JSON.stringify(settings)) return connection;
    const { sql, clock, exchange, files, connect } = this.services;
    const target = CardsSyncSettings.syncTarget(settings);
    const folder = {
      remote: connect(settings),
      target,
      state: new SyncTargetState(sql, clock, target),
      deviceFolder: `device-${exchange.deviceId}`,
    };
    const published = new PublishedHistory(folder, exchange, clock, files);
    const peers = new PeerHistories(folder, exchange, clock, this.events.record, (operations) => {
      this.hasArrivals ||= operations.length > 0;
      for (const hash of exchange.filesOf(operations)) this.arrivedFiles.add(hash);
    });
    this.connection = { settings, folder, published, peers, isFormatChecked: false };
    return this.connection;
  }

  private pause(wantedMillis: number | null): void {
    const micros = Math.min(Math.max(pauseMicros, (wantedMillis ?? 0) * 1000), longestPauseMicros);
    const until = { micros: this.services.clock.now().micros + micros, isUtc: false };
    this.services.preferences.setText(blockedUntilKey, formatTime(until));
  }

  private remainingPauseMicros(): number {
    const until = parseTime(this.services.preferences.getText(blockedUntilKey) ?? '');
    const remaining = until ? until.micros - this.services.clock.now().micros : 0;
    return remaining > longestPauseMicros ? 0 : remaining; // The clock was set back.
  }

  private tell(stage: CardsSyncRunProgress['stage'], completed: number | null = null, total: number | null = null) {
    this.progress = { ...idle, stage, completed, total };
    this.services.onProgress?.(this.progress);
  }
}

function joined(one: SyncRequest, other: SyncRequest): SyncRequest {
  return {
    reason: 'coalesced',
    pushes: one.pushes || other.pushes,
    pulls: one.pulls || other.pulls,
    readsAllHeads: one.readsAllHeads || other.readsAllHeads,
  };
}
