import type { Preferences } from '#platform';
import { openFolderRoute } from '../folder/openFolderRoute';
import type { CloudBackends } from '../remote/CloudBackends';
import type { SyncEventLog } from '../remote/SyncEventLog';
import type { SyncRemote } from '../remote/SyncRemote';
import type { OnTaken, SyncRoute, TellProgress } from '../remote/SyncRoute';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';
import { serverPauseMillis } from './SyncPause';
import { SyncSession, type SyncSessionServices } from './SyncSession';

export interface SyncConnectServices extends SyncSessionServices {
  readonly preferences: Preferences;
  readonly connect: (settings: CardsSyncSettings) => SyncRemote;
  /** The platform's own; its code is fetched only for those who use it. */
  readonly openCloud: (record: SyncEventLog['record'], tell: TellProgress) => Promise<CloudBackends>;
}

/** Keeps the session that fits the settings. */
export class SyncSessions {
  private session: SyncSession | null = null;
  private cloud: Promise<CloudBackends> | null = null;

  constructor(
    private readonly services: SyncConnectServices,
    private readonly record: SyncEventLog['record'],
    private readonly tell: TellProgress,
  ) {}

  get limitShares(): number {
    return this.session?.limitShares ?? 0;
  }

  /** Null while synchronisation is off or not set up. */
  async loadSettings(): Promise<CardsSyncSettings | null> {
    const stored = await this.services.settings.load();
    if (!stored.enabled || !CardsSyncSettings.isConfigured(stored)) return null;
    return stored;
  }

  /** Null also when something has to happen first that needs a cycle. */
  async openActive(): Promise<SyncSession | null> {
    const stored = await this.loadSettings();
    return stored && this.open(stored, false);
  }

  async open(stored: CardsSyncSettings, isCycle: boolean): Promise<SyncSession | null> {
    const cloud = stored.backend === 'webDav' ? null : await this.openCloud();
    const settings = cloud ? await cloud.resolve(stored, isCycle) : stored;
    if (!settings) return null;
    if (this.session && JSON.stringify(this.session.connected) === JSON.stringify(settings)) return this.session;
    this.session = new SyncSession(settings, this.services, (onTaken) =>
      cloud ? cloud.openRoute(settings, onTaken) : this.openFolder(settings, onTaken),
    );
    return this.session;
  }

  openCloud(): Promise<CloudBackends> {
    this.cloud ??= this.services.openCloud(this.record, this.tell).catch((error) => {
      this.cloud = null; // The next run may reach the host again.
      throw error;
    });
    return this.cloud;
  }

  forget(): void {
    this.session = null;
  }

  /** For how long to leave the server alone after so many failures in a row; null to go on. */
  async pauseMillisAfter(error: unknown, settings: CardsSyncSettings, failures: number): Promise<number | null> {
    const cloud = settings.backend === 'webDav' ? null : await this.openCloud().catch(() => null);
    return cloud ? cloud.pauseMillisAfter(error, settings, failures) : serverPauseMillis(error, failures);
  }

  private openFolder(settings: CardsSyncSettings, onTaken: OnTaken): SyncRoute {
    const remote = this.services.connect(settings);
    return openFolderRoute(settings, remote, this.services, this.record, this.tell, onTaken);
  }
}
