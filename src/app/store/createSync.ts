import { CardsExchange } from '#features/cards/core';
import {
  BlobPresence,
  BlobTransfers,
  CardsSyncCoordinator,
  CardsSyncSettingsStore,
  CardsWebDavRemote,
  SyncFiles,
  SyncSchedule,
} from '#features/cards/sync';
import {
  callRemote,
  type FileStore,
  type NativeChannel,
  RelayHttpTransport,
  type Remote,
  WebCredentialStore,
} from '#platform';
import type { StoreSyncServices } from './StoreSync';

interface ShellServices {
  /** The native shell around the app; null in a browser. */
  readonly shell: () => Remote<NativeChannel> | null;
}

export function createSync(services: StoreSyncServices & ShellServices, filesPort: MessagePort): SyncSchedule {
  const { sql, clock, preferences, cards, onTransfers } = services;
  const exchange = new CardsExchange(cards.parts);
  const { files: storedFiles } = callRemote<{ readonly files: FileStore }>(filesPort);
  const transfers = new BlobTransfers(storedFiles, new BlobPresence(sql, clock), onTransfers);
  const settings = new CardsSyncSettingsStore(preferences, new WebCredentialStore());
  const files = new SyncFiles(storedFiles, transfers, exchange, clock);
  const http = new RelayHttpTransport();
  const coordinator = new CardsSyncCoordinator({
    ...services,
    exchange,
    settings,
    files,
    connect: (settings) => new CardsWebDavRemote(http, settings),
    openCloud: async (record, tell) => {
      const native = services.shell();
      if (!native) throw new Error('CloudKit-native sync is only supported on iOS device builds');
      const { CardsCloudBackends } = await import('./cloudBackends');
      return new CardsCloudBackends({ ...services, exchange, settings, files, native }, record, tell);
    },
  });
  return new SyncSchedule(coordinator, clock, exchange, () => settings.withPassword('').enabled);
}
