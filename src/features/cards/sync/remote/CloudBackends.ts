import type { CardsSyncSettings } from '../settings/CardsSyncSettings';
import type { OnTaken, SyncRoute } from './SyncRoute';

/** The platform's own cloud storage, where a native shell answers. */
export interface CloudBackends {
  /**
   * Devices move on by themselves to what takes the place of their backend. Gives the settings to use; null when that
   * needs a cycle.
   */
  resolve(settings: CardsSyncSettings, isCycle: boolean): Promise<CardsSyncSettings | null>;
  openRoute(settings: CardsSyncSettings, onTaken: OnTaken): SyncRoute;
  /** For how long to leave the cloud alone after so many failures in a row; null to go on. */
  pauseMillisAfter(error: unknown, settings: CardsSyncSettings, failures: number): number | null;
  maintain(action: CloudMaintenance, settings: CardsSyncSettings): Promise<void>;
}

/** Repairs that the user asks for: the copy in the cloud anew from here, this device anew from there, or the copy gone. */
export type CloudMaintenance = 'rebuildRemote' | 'replaceLocal' | 'clearRemote';
