import type { CloudMaintenance } from './CloudBackends';
import type { CardsSyncEvent } from './SyncEventLog';

/** What the page asks of the synchronisation that runs beside the database. */
export interface SyncService {
  /** One whole run, heads of all devices included. Rejects with what went wrong, also while the server wants a pause. */
  syncNow(): Promise<void>;
  /** The stored settings are other ones now: begins with them at once, or stops. Does not wait for the run. */
  applySettings(): Promise<void>;
  /** Sends those of these files that are here, and fetches the others. Resolves once it was tried. */
  transferFiles(hashes: readonly string[]): Promise<void>;
  /** Repairs the copy in the platform's cloud, or this device from there. Rejects with what went wrong. */
  maintainCloud(action: CloudMaintenance): Promise<void>;
  /** The latest steps, oldest first, for a report. */
  listEvents(): Promise<readonly CardsSyncEvent[]>;
}

/** What a run does at the moment; the page hears of every change. */
export interface CardsSyncRunProgress {
  readonly stage: 'idle' | 'preparing' | 'pushing' | 'pulling' | 'completed' | 'failed';
  readonly completed: number | null;
  readonly total: number | null;
  /** How many changes could not be sent. */
  readonly waiting: number;
}
