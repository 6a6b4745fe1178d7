/*
 * Sets up one device for sync tests: an exchanging device with its own files and one
 * `FaultyRemote` around the given server. `start` builds the settings store, the file sync and the
 * coordinator anew, and has to come before `sync`, as no coordinator exists until then. `sync`
 * drives one run through that coordinator and waits for its file transfers too.
 */
import { ExchangingDevice } from '#features/cards/core';
import { asRemote, type FileStore, PreferencesTable, type Sql } from '#platform';
import { BlobPresence } from './BlobPresence';
import { BlobTransfers } from './BlobTransfers';
import { CardsSyncCoordinator } from './CardsSyncCoordinator';
import { CardsSyncSettingsStore } from './CardsSyncSettingsStore';
import { FaultyRemote } from './FaultyRemote';
import { SyncFiles } from './SyncFiles';
import type { SyncRemote } from './SyncRemote';

const settings = { enabled: true, serverUrl: 'https://server', username: 'user', password: 'secret', remoteFolder: '' };
const credentials = { read: async () => settings.password, write: async () => {}, remove: async () => {} };

/** A device for the tests of synchronisation: its cards, and the runs that bring them to a server. */
export class SyncingDevice extends ExchangingDevice {
  readonly remote: FaultyRemote;
  coordinator!: CardsSyncCoordinator;

  constructor(
    sql: Sql,
    number: number,
    server: SyncRemote,
    readonly files: FileStore,
  ) {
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
    // The remote stays the same across starts, so the server address changes the saved settings
    // but not where the coordinator connects.
    const connect = () => this.remote;
    const transfers = new BlobTransfers(asRemote(this.files), new BlobPresence(sql, clock), () => {});
    const files = new SyncFiles(asRemote(this.files), transfers, exchange, clock);
    this.coordinator = new CardsSyncCoordinator({ sql, clock, preferences, exchange, settings: store, files, connect });
  }

  get status() {
    return new CardsSyncSettingsStore(new PreferencesTable(this.sql), credentials).status;
  }

  /**
   * A request replaces the defaults field by field: `sync({ pulls: false })` still pushes.
   */
  async sync(request = {}): Promise<boolean> {
    const whole = { reason: 'test', pushes: true, pulls: true, readsAllHeads: false };
    const hasArrivals = await this.coordinator.run({ ...whole, ...request });
    // File transfers may outlast the run, so a test that looked at the server without this wait
    // could miss them.
    await this.coordinator.transfers;
    return hasArrivals;
  }
}
