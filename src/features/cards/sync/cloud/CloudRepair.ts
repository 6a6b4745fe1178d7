import { decodeOperationLines, type ReceivedSyncOperation } from '#features/cards/core';
import { listHeads, readHead } from '../folder/SyncFolder';
import type { CloudMaintenance } from '../remote/CloudBackends';
import type { SyncRoute } from '../remote/SyncRoute';
import type { SyncSessionServices } from '../runs/SyncSession';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';
import type { CardsChannelRemote } from './CardsChannelRemote';
import type { CardsCloudKitNativeBridge } from './CardsCloudKitNativeBridge';
import type { CardsNativeMigration } from './CardsNativeMigration';
import { CardsNativeSyncRecord } from './CardsNativeSyncRecord';

interface RepairServices extends SyncSessionServices {
  readonly bridge: CardsCloudKitNativeBridge;
  readonly documents: CardsChannelRemote;
  readonly migration: CardsNativeMigration;
  readonly openRoute: (settings: CardsSyncSettings) => SyncRoute;
}

const unavailable = 'iCloud sync is not available on this device';
const wholeRun = { reason: 'maintenance', pushes: true, pulls: true, readsAllHeads: true };

/** What the user can do when the copy in the platform's cloud and the notes here no longer fit together. */
export class CloudRepair implements Record<CloudMaintenance, (settings: CardsSyncSettings) => Promise<void>> {
  constructor(private readonly services: RepairServices) {}

  async rebuildRemote(stored: CardsSyncSettings): Promise<void> {
    const { exchange, settings, clock, openRoute } = this.services;
    const current = await this.latestBackend(stored);
    await this.deleteRemote();
    exchange.forgetOthers();
    await this.use(current);
    const route = openRoute(current);
    await route.begin({ ...wholeRun, pulls: false });
    await route.send();
    settings.updateStatus({ lastPushedAt: clock.now(), lastSyncedAt: clock.now(), lastPulledAt: null });
  }

  /** Nothing here changes before the whole copy has arrived. */
  async replaceLocal(stored: CardsSyncSettings): Promise<void> {
    const { exchange, settings, clock } = this.services;
    const current = await this.latestBackend(stored);
    const copy = current.backend === 'cloudKitNative' ? await this.readRecords() : await this.readDocuments();
    if (!copy.some(({ entityType, action }) => entityType === 'thread' && action === 'upsert')) {
      throw new Error('There are no notes in iCloud');
    }
    await this.use(current);
    exchange.replaceAll(copy);
    settings.updateStatus({ lastPulledAt: clock.now(), lastSyncedAt: clock.now() });
  }

  /** The notes here stay, and do not go there again by themselves. */
  async clearRemote(stored: CardsSyncSettings): Promise<void> {
    const { exchange, settings } = this.services;
    await this.deleteRemote();
    exchange.forgetOthers();
    await settings.save({ ...stored, enabled: false });
    settings.updateStatus({ lastSyncedAt: null, lastPushedAt: null, lastPulledAt: null });
  }

  private async latestBackend(settings: CardsSyncSettings): Promise<CardsSyncSettings> {
    const { bridge, documents } = this.services;
    if (await bridge.isAvailable()) return CardsSyncSettings.inCloud(settings, 'cloudKitNative');
    if (settings.backend === 'cloudKitNative' || !(await documents.isAvailable())) throw new Error(unavailable);
    return CardsSyncSettings.inCloud(settings, 'cloudKit');
  }

  private async use(settings: CardsSyncSettings): Promise<void> {
    await this.services.settings.save(settings);
    if (settings.backend === 'cloudKitNative') await this.services.migration.complete();
  }

  /** Tries both places, whatever goes wrong in one. */
  private async deleteRemote(): Promise<void> {
    const { bridge, documents } = this.services;
    const deletions = [
      (await bridge.isAvailable()) && (() => bridge.deleteRemoteData()),
      (await documents.isAvailable()) && (() => documents.deleteSyncZone()),
    ].filter((deletion) => deletion !== false);
    if (deletions.length === 0) throw new Error(unavailable);
    const results = await Promise.allSettled(deletions.map((deletion) => deletion()));
    for (const result of results) if (result.status === 'rejected') throw result.reason;
  }

  private async readRecords(): Promise<readonly ReceivedSyncOperation[]> {
    const { bridge } = this.services;
    await bridge.restoreState(new Uint8Array());
    await bridge.ensureZoneAndSubscription();
    const operations: ReceivedSyncOperation[] = [];
    for (const record of await bridge.fetchChanges()) {
      operations.push(...(await CardsNativeSyncRecord.toOperations(record)));
    }
    return operations;
  }

  private async readDocuments(): Promise<readonly ReceivedSyncOperation[]> {
    const { documents } = this.services;
    const operations: ReceivedSyncOperation[] = [];
    for (const device of (await listHeads(documents)).keys()) {
      const head = await readHead(documents, device);
      if (!head || head === 'untrusted') throw new Error(`The files of ${device} are damaged`);
      for (const path of [head.baseCheckpointPath, ...head.segmentPaths]) {
        const content = await documents.read(path);
        const fail = (error: Error) => {
          throw error;
        };
        for (const operation of await decodeOperationLines(content, fail)) operations.push(operation);
      }
    }
    return operations;
  }
}
