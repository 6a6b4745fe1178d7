import { ExchangingDevice } from '#features/cards/core';
import { PreferencesTable, type Sql } from '#platform';
import { CardsSyncCoordinator } from './CardsSyncCoordinator';
import { CardsSyncSettingsStore } from './CardsSyncSettingsStore';
import { FaultyRemote } from './FaultyRemote';
import type { SyncRemote } from './SyncRemote';

const settings = { enabled: true, serverUrl: 'https://server', username: 'user', password: 'secret', remoteFolder: '' };
const credentials = { read: async () => settings.password, write: async () => {}, remove: async () => {} };

/** A device for the tests of synchronisation: its cards, and the runs that bring them to a server. */
export class SyncingDevice extends ExchangingDevice {
  readonly remote: FaultyRemote;
  private coordinator!: CardsSyncCoordinator;

  constructor(sql: Sql, number: number, server: SyncRemote) {
    super(sql, number);
    this.remote = new FaultyRemote(server);
  }

  async start(serverUrl = settings.serverUrl): Promise<void> {
    this.restart();
    const preferences = new PreferencesTable(this.sql);
    const store = new CardsSyncSettingsStore(preferences, credentials);
    await store.save({ ...settings, serverUrl });
    const { sql, clock } = this;
    const { exchange } = this.store;
    const connect = () => this.remote;
    this.coordinator = new CardsSyncCoordinator({ sql, clock, preferences, exchange, settings: store, connect });
  }

  get status() {
    return new CardsSyncSettingsStore(new PreferencesTable(this.sql), credentials).status;
  }

  sync(request = {}): Promise<boolean> {
    return this.coordinator.run({ reason: 'test', pushes: true, pulls: true, readsAllHeads: false, ...request });
  }
}
