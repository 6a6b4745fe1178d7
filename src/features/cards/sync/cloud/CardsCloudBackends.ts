/*
 * Joins the cloud's three ways of keeping cards, drive, documents and records, behind one object.
 * The constructor wires the migration, the drive upgrade and the repair to each other through
 * callbacks into this class. `resolve` lets the migration decide which settings hold, and
 * `openRoute` then opens a folder route or a record route for them. `takeOver` uses the same
 * routes to bring in what an older place still holds.
 */
import { errorText, type NativeChannel, type Preferences, type Remote } from '#platform';
import { openFolderRoute } from '../folder/openFolderRoute';
import { listHeads } from '../folder/SyncFolder';
import type { CloudBackends, CloudMaintenance } from '../remote/CloudBackends';
import { cloudPauseMillis, isAccountFailure } from '../remote/cloudFailure';
import { isFailure } from '../remote/isFailure';
import type { SyncEventLog } from '../remote/SyncEventLog';
import type { OnTaken, SyncRoute, TellProgress } from '../remote/SyncRoute';
import type { SyncSessionServices } from '../runs/SyncSession';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';
import { CardsChannelRemote } from './CardsChannelRemote';
import { CardsCloudKitNativeBridge } from './CardsCloudKitNativeBridge';
import { CardsNativeMigration, hasMoved } from './CardsNativeMigration';
import { CloudRepair } from './CloudRepair';
import { DriveUpgrade } from './DriveUpgrade';
import { RecordRoute } from './RecordRoute';

interface CloudServices extends SyncSessionServices {
  readonly preferences: Preferences;
  readonly native: Remote<NativeChannel>;
}

/** The platform's drive, its documents and its records, each reached through the native shell. */
export class CardsCloudBackends implements CloudBackends {
  private readonly bridge: CardsCloudKitNativeBridge;
  private readonly migration: CardsNativeMigration;
  private readonly repair: CloudRepair;

  constructor(
    private readonly services: CloudServices,
    private readonly record: SyncEventLog['record'],
    private readonly tell: TellProgress,
  ) {
    const { clock, preferences, settings } = services;
    const bridge = new CardsCloudKitNativeBridge(services.native);
    const documents = this.openRemote(CardsSyncSettings.inCloud(CardsSyncSettings.none, 'cloudKit'));
    // These two functions reach fields that are set further down, so nothing built here may call
    // them before the constructor is done.
    const takeOver = (from: CardsSyncSettings) => this.takeOver(from);
    const openRoute = (to: CardsSyncSettings) => this.openRoute(to);
    // Passes when records can be used, or when the documents can and have not been left for
    // records. Otherwise it throws, as a device leaving the drive would have no place to go on.
    const checkSuccessor = async () => {
      if (await bridge.isAvailable()) return;
      if (!(await documents.isAvailable())) throw new Error('CloudKit is not available for iCloud sync migration');
      if (!(await hasMoved(documents))) return;
      throw new Error('Remote data has moved to iCloud native sync, but native sync is not available on this device.');
    };
    const drive = new DriveUpgrade({ preferences, settings, clock, checkSuccessor, takeOver });
    this.bridge = bridge;
    this.migration = new CardsNativeMigration({ ...services, bridge, documents, drive, openRoute, takeOver });
    this.repair = new CloudRepair({ ...services, bridge, documents, openRoute, migration: this.migration });
  }

  resolve(settings: CardsSyncSettings, isCycle: boolean): Promise<CardsSyncSettings | null> {
    return this.migration.resolve(settings, isCycle);
  }

  openRoute(settings: CardsSyncSettings, onTaken: OnTaken = () => {}): SyncRoute {
    const { services, bridge, record, tell } = this;
    // The drive and the documents are both folders of files and share one kind of route; records
    // need their own.
    if (settings.backend !== 'cloudKitNative') {
      return openFolderRoute(settings, this.openRemote(settings), services, record, tell, onTaken);
    }
    return new RecordRoute({ ...services, bridge }, CardsSyncSettings.syncTarget(settings), record, tell, onTaken);
  }

  /**
   * Gives how long to leave the cloud alone, or null for no such pause. `failures` counts from 1.
   */
  pauseMillisAfter(error: unknown, { backend }: CardsSyncSettings, failures: number): number | null {
    if (globalThis.navigator?.onLine === false) return null; // The cloud has nothing to do with it.
    const text = errorText(error);
    // When the cloud itself asks to come back later, the pause is that of a first failure and does
    // not grow with the count.
    if (isFailure(error, 'later')) return cloudPauseMillis(text, 1);
    // Documents and the drive pause here just for trouble with the account, records for any
    // failure.
    return backend === 'cloudKitNative' || isAccountFailure(text) ? cloudPauseMillis(text, failures) : null;
  }

  maintain(action: CloudMaintenance, settings: CardsSyncSettings): Promise<void> {
    return this.repair[action](settings);
  }

  private openRemote({ backend, remoteFolder }: CardsSyncSettings): CardsChannelRemote {
    const { native, exchange } = this.services;
    // Any backend but `iCloud` opens the documents, `cloudKitNative` included.
    const store = backend === 'iCloud' ? 'iCloud' : 'cloudKit';
    return new CardsChannelRemote(native, store, remoteFolder, `device-${exchange.deviceId}`);
  }

  /** Takes in what devices published in a place that this one leaves, files included. */
  private async takeOver(settings: CardsSyncSettings): Promise<boolean> {
    const { exchange, files } = this.services;
    const heads = await listHeads(this.openRemote(settings));
    // With no heads nothing was published there, so no route is opened.
    if (heads.size === 0) return false;
    const route = this.openRoute(settings);
    await route.receive(true);
    // The notes must be in first, because the list of shared files is read from the exchange after
    // them.
    await files.continue(route.files, exchange.listSharedFiles());
    // The device's own head does not count: on device 1, heads of `device-1` alone give false, and
    // `device-1` with `device-2` give true.
    return [...heads.keys()].some((device) => device !== `device-${exchange.deviceId}`);
  }
}
