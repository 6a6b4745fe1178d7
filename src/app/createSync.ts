import {
  BlobPresence,
  BlobTransfers,
  CardsSyncCoordinator,
  CardsSyncSettingsStore,
  CardsWebDavRemote,
  SyncFiles,
  SyncSchedule,
} from '#features/cards/sync';
import { callRemote, type FileStore, RelayHttpTransport, WebCredentialStore } from '#platform';
import type { StoreSyncServices } from './StoreSync';

export function createSync(services: StoreSyncServices, filesPort: MessagePort): SyncSchedule {
  const { sql, clock, preferences, exchange, onTransfers } = services;
  const { files: storedFiles } = callRemote<{ readonly files: FileStore }>(filesPort);
  const transfers = new BlobTransfers(storedFiles, new BlobPresence(sql, clock), onTransfers);
  const settings = new CardsSyncSettingsStore(preferences, new WebCredentialStore());
  const http = new RelayHttpTransport();
  const coordinator = new CardsSyncCoordinator({
    ...services,
    settings,
    files: new SyncFiles(storedFiles, transfers, exchange, clock),
    connect: (settings) => new CardsWebDavRemote(http, settings),
  });
  return new SyncSchedule(coordinator, clock, exchange, () => settings.withPassword('').enabled);
}
