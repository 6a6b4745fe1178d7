import { type CardStore, sharedKeys } from '#features/cards/core';
import type {
  BlobTransferState,
  CardsSyncEvent,
  CardsSyncRunProgress,
  CloudMaintenance,
  SyncSchedule,
  SyncService,
} from '#features/cards/sync';
import { type Clock, callRemote, type NativeChannel, type Preferences, type Remote, type Sql } from '#platform';

/** The first screen has the device to itself. */
const launchDelayMillis = 4000;

export interface StoreSyncServices {
  readonly sql: Sql;
  readonly clock: Clock;
  readonly preferences: Preferences;
  readonly cards: CardStore;
  readonly onProgress: (progress: CardsSyncRunProgress) => void;
  readonly onTransfers: (state: BlobTransferState) => void;
}

/** Synchronisation as the store's worker offers it. Without a server its code is never fetched. */
export class StoreSync implements SyncService {
  private schedule: Promise<SyncSchedule> | null = null;
  private filesPort: MessagePort | null = null;
  private shell: Remote<NativeChannel> | null = null;
  private isInForeground = true;

  constructor(private readonly services: StoreSyncServices) {}

  /** The port leads to the page's files. */
  async start(filesPort: MessagePort): Promise<void> {
    this.filesPort = filesPort;
    setTimeout(() => {
      if (this.services.preferences.getBoolean(sharedKeys.syncEnabled)) void this.open();
    }, launchDelayMillis);
  }

  /** Where a native shell runs the app, the port leads to it. */
  async connectShell(port: MessagePort): Promise<void> {
    this.shell = callRemote<{ readonly native: NativeChannel }>(port).native;
  }

  /** What the shell calls in the app. */
  async answerShell(method: string, values: unknown): Promise<boolean | null> {
    return (await this.open()).answerShell(method, values);
  }

  async maintainCloud(action: CloudMaintenance): Promise<void> {
    await (await this.open()).maintainCloud(action);
  }

  async setForeground(isInForeground: boolean): Promise<void> {
    this.isInForeground = isInForeground;
    (await this.schedule)?.setForeground(isInForeground);
  }

  async noteLine(): Promise<void> {
    (await this.schedule)?.noteLine();
  }

  noteChange(): void {
    void this.schedule?.then((schedule) => schedule.noteChange());
  }

  async syncNow(): Promise<void> {
    await (await this.open()).syncNow();
  }

  async applySettings(): Promise<void> {
    await (await this.open()).applySettings();
  }

  async transferFiles(hashes: readonly string[]): Promise<void> {
    await (await this.open()).transferFiles(hashes);
  }

  async runRestoreAndResetSync<T>(restore: () => Promise<T>): Promise<T> {
    return (await this.open()).runRestoreAndResetSync(restore);
  }

  async listEvents(): Promise<readonly CardsSyncEvent[]> {
    return (await this.open()).listEvents();
  }

  private open(): Promise<SyncSchedule> {
    this.schedule ??= this.load().catch((error) => {
      this.schedule = null; // The next use may reach the host again.
      throw error;
    });
    return this.schedule;
  }

  private async load(): Promise<SyncSchedule> {
    if (!this.filesPort) throw new Error('Synchronisation has not begun');
    const { createSync } = await import('./createSync');
    const schedule = createSync({ ...this.services, shell: () => this.shell }, this.filesPort);
    schedule.start(this.isInForeground);
    return schedule;
  }
}
