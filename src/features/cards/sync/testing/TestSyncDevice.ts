import { TestExchangeDevice } from '#features/cards/core';
import {
  asRemote,
  type FileStore,
  memoryFolder,
  OpfsFileStore,
  openMemorySql,
  PreferencesTable,
  type Sql,
} from '#platform';
import { CardsCloudBackends } from '../cloud/CardsCloudBackends';
import type { CloudBackends } from '../remote/CloudBackends';
import type { SyncRemote } from '../remote/SyncRemote';
import type { CardsSyncRunProgress } from '../remote/SyncService';
import { CardsSyncCoordinator, type CardsSyncServices } from '../runs/CardsSyncCoordinator';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';
import { CardsSyncSettingsStore } from '../settings/CardsSyncSettingsStore';
import { BlobPresence } from '../transfers/BlobPresence';
import { BlobTransferState } from '../transfers/BlobTransferState';
import { BlobTransfers } from '../transfers/BlobTransfers';
import { SyncFiles } from '../transfers/SyncFiles';
import { type RemoteFault, TestFaultyRemote } from './TestFaultyRemote';
import { FakeNativeShell, TestNativeCloud } from './TestNativeCloud';

const settings = {
  ...CardsSyncSettings.none,
  enabled: true,
  serverUrl: 'https://server',
  username: 'user',
  password: 'secret',
};
const credentials = { read: async () => settings.password, write: async () => {}, remove: async () => {} };

/** A device for the tests of synchronisation: its cards, and the runs that bring them to a server. */
export class TestSyncDevice extends TestExchangeDevice {
  readonly remote: TestFaultyRemote;
  /** The way into the platform's cloud. */
  shell = new FakeNativeShell(new TestNativeCloud());
  coordinator!: CardsSyncCoordinator;
  openCloud!: (...progress: Partial<Parameters<CardsSyncServices['openCloud']>>) => Promise<CloudBackends>;
  transferState: BlobTransferState = BlobTransferState.idle;
  readonly progress: CardsSyncRunProgress[] = [];
  private isSetUp = false;

  constructor(
    sql: Sql,
    number: number,
    server: SyncRemote,
    readonly files: FileStore,
  ) {
    super(sql, number);
    this.remote = new TestFaultyRemote(server);
  }

  /** One that has nothing yet. */
  static async open(number: number, server: SyncRemote): Promise<TestSyncDevice> {
    const files = await OpfsFileStore.open(memoryFolder());
    const device = new TestSyncDevice(await openMemorySql(), number, server, files);
    await device.start();
    return device;
  }

  async start(changes: Partial<CardsSyncSettings> = {}): Promise<void> {
    this.restart();
    const preferences = new PreferencesTable(this.sql);
    const store = new CardsSyncSettingsStore(preferences, credentials);
    const known = this.isSetUp ? await store.load() : settings;
    await store.save({ ...known, enabled: true, ...changes });
    this.isSetUp = true;
    const { sql, clock } = this;
    const { exchange } = this.store;
    const connect = () => this.remote;
    const transfers = new BlobTransfers(asRemote(this.files), new BlobPresence(sql, clock), (state) => {
      this.transferState = state;
    });
    const files = new SyncFiles(asRemote(this.files), transfers, exchange, clock);
    const services = { sql, clock, preferences, exchange, settings: store, files, connect };
    this.openCloud = async (record = () => {}, tell = () => {}) =>
      new CardsCloudBackends({ ...services, native: asRemote(this.shell) }, record, tell);
    this.coordinator = new CardsSyncCoordinator({
      ...services,
      openCloud: this.openCloud,
      onProgress: (progress) => this.progress.push(progress),
    });
  }

  /** One request goes wrong, wherever it leads. */
  failAfter(requestsBefore: number, fault: RemoteFault): void {
    this.remote.failAfter(requestsBefore, fault);
    this.shell.failAfter(requestsBefore, fault);
  }

  heal(): void {
    this.remote.heal();
    this.shell.heal();
  }

  get status() {
    return new CardsSyncSettingsStore(new PreferencesTable(this.sql), credentials).status;
  }

  async sync(request = {}): Promise<boolean> {
    const whole = { reason: 'test', pushes: true, pulls: true, readsAllHeads: false };
    const hasArrivals = await this.coordinator.run({ ...whole, ...request });
    await this.coordinator.transfers;
    return hasArrivals;
  }
}
