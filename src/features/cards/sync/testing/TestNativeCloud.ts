import type { NativeAnswer, NativeChannel, NativeValues } from '#platform';
import type { RemoteFault } from './TestFaultyRemote';

interface StoredRecord {
  readonly record: Readonly<Record<string, unknown>>;
  /** Counts the changes in the whole cloud. */
  readonly version: number;
}

/** For tests: what one account keeps in the platform's cloud. */
export class TestNativeCloud {
  readonly records = new Map<string, StoredRecord>();
  readonly blobs = new Map<string, Uint8Array>();
  /** What devices publish as files, in the drive and as documents. */
  readonly stores = { 'corvelin/icloud_sync': new Map(), 'corvelin/cloudkit_sync': new Map() } as Readonly<
    Record<string, Map<string, Uint8Array | string>>
  >;
  version = 0;
  isFull = false;
}

class ShellError extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

/** For tests: the native shell on one device. It can misbehave. */
export class FakeNativeShell implements NativeChannel {
  readonly calls: string[] = [];
  readonly sentCounts: number[] = [];
  accountId: string | null = 'anna';
  accountStatus = 'available';
  /** Older devices have none. */
  hasRecords = true;
  hasDocuments = true;
  onCall = () => {};
  private state = 0;
  private readonly queue = new Map<string, Readonly<Record<string, unknown>>>();
  private fault: { readonly kind: RemoteFault; callsBefore: number } | null = null;

  constructor(public cloud: TestNativeCloud) {}

  isSupported(): boolean {
    return true;
  }

  serve(): () => void {
    return () => {};
  }

  failAfter(callsBefore: number, kind: RemoteFault): void {
    this.fault = { kind, callsBefore };
  }

  heal(): void {
    this.fault = null;
  }

  async invoke(channel: string, method: string, values: NativeValues = {}): Promise<NativeAnswer> {
    this.calls.push(method);
    this.onCall();
    try {
      const fault = this.fault && this.fault.callsBefore-- <= 0 ? this.fault.kind : null;
      if (fault === 'offline') throw new ShellError('network', 'The network is gone');
      if (fault === 'busy') throw new ShellError('busy', 'Asked for a pause, retryAfter=2.5s');
      if (channel === 'corvelin/cloudkit_sync' && method === 'isAvailable') return { result: this.hasDocuments };
      const store = this.cloud.stores[channel];
      const answer = store ? storeMethods[method] : this.methods[method];
      if (!answer) throw new ShellError('unknown', `${channel} has no ${method}`);
      const result = structuredClone(
        store ? storeMethods[method]?.(store, values) : this.methods[method]?.(values, fault),
      );
      if (fault === 'answerLost') throw new ShellError('network', 'The network is gone');
      return { result };
    } catch (error) {
      if (!(error instanceof ShellError)) throw error;
      return { error: { code: error.code, message: error.message, details: null } };
    }
  }

  private readonly methods: Record<string, (values: NativeValues, fault: RemoteFault | null) => unknown> = {
    isAvailable: () => this.hasRecords,
    accountId: () => this.accountId,
    accountStatus: () => this.accountStatus,
    openAppSettings: () => null,
    ensureZoneAndSubscription: () => {
      if (this.accountId === null) throw new ShellError('ck_account_unavailable', 'Nobody is signed in');
    },
    restoreState: ({ state }) => {
      this.state = Number(new TextDecoder().decode(state as Uint8Array)) || 0;
    },
    exportState: () => new TextEncoder().encode(String(this.state)),
    fetchChanges: () => {
      const news = [...this.cloud.records.values()].filter(({ version }) => version > this.state);
      this.state = this.cloud.version;
      return news
        .sort((one, other) => one.version - other.version)
        .map(({ record, version }) => ({ ...record, systemFieldsBase64: fieldsOf(version) }));
    },
    enqueueSaves: ({ records }) => this.enqueue(records),
    enqueueTombstones: ({ records }) => this.enqueue(records),
    sendChanges: (_, fault) => {
      const sent = [...this.queue.values()];
      this.queue.clear();
      this.sentCounts.push(sent.length);
      return sent.map((record, place) => ({
        entityType: record.entityType,
        entityId: record.entityId,
        ...(fault === 'halfWritten' && place % 3 === 0
          ? { accepted: false, errorCode: 'not_sent' }
          : this.save(record)),
      }));
    },
    checkBlobExists: ({ sha256Hex }) => this.cloud.blobs.has(String(sha256Hex)),
    uploadBlob: ({ sha256Hex, bytes }) => {
      if (this.cloud.isFull) throw new ShellError('ck_quota_exceeded', 'No room');
      this.cloud.blobs.set(String(sha256Hex), bytes as Uint8Array);
    },
    downloadBlob: ({ sha256Hex }) => this.cloud.blobs.get(String(sha256Hex)) ?? null,
    deleteRemoteData: () => {
      this.cloud.records.clear();
      this.cloud.blobs.clear();
    },
  };

  private enqueue(records: unknown): void {
    for (const record of records as Readonly<Record<string, unknown>>[]) this.queue.set(nameOf(record), record);
  }

  private save({ systemFieldsBase64, ...record }: Readonly<Record<string, unknown>>) {
    const name = nameOf(record);
    const known = this.cloud.records.get(name);
    if (known && systemFieldsBase64 !== fieldsOf(known.version)) {
      return { accepted: false, errorCode: 'serverRecordChanged', systemFieldsBase64: fieldsOf(known.version) };
    }
    if (this.cloud.isFull) return { accepted: false, errorCode: 'ck_quota_exceeded', errorMessage: 'No room' };
    const version = ++this.cloud.version;
    this.cloud.records.set(name, { record, version });
    return { accepted: true, serverChangeTag: String(version), systemFieldsBase64: fieldsOf(version) };
  }
}

type StoreMethod = (store: Map<string, Uint8Array | string>, values: NativeValues) => unknown;
const upload =
  (kind: string): StoreMethod =>
  (store, { deviceFolderName, fileName, bytes }) => {
    const path = `devices/${deviceFolderName}/${kind}/${fileName}`;
    store.set(path, bytes as Uint8Array);
    return path;
  };
const download: StoreMethod = (store, { relativePath }) => store.get(String(relativePath)) ?? null;
const storeMethods: Record<string, StoreMethod> = {
  isAvailable: () => true,
  ensureV2Layout: () => null,
  uploadFormat: (store, { body }) => void store.set('format.json', String(body)),
  downloadFormat: (store) => store.get('format.json') ?? null,
  uploadHead: (store, { deviceFolderName, body }) => void store.set(`heads/${deviceFolderName}.json`, String(body)),
  downloadHead: (store, { remoteDeviceFolder }) => store.get(`heads/${remoteDeviceFolder}.json`) ?? '',
  listHeadDeviceFolders: (store) => [...store.keys()].flatMap((path) => /^heads\/(.*)\.json$/.exec(path)?.[1] ?? []),
  uploadSegment: upload('segments'),
  uploadCheckpoint: upload('checkpoints'),
  downloadSegment: download,
  downloadCheckpoint: download,
  checkV2FileExists: (store, { relativePath }) => store.has(String(relativePath)),
  deleteV2File: (store, { relativePath }) => void store.delete(String(relativePath)),
  uploadBlob: (store, { sha256Hex, bytes }) => void store.set(String(sha256Hex), bytes as Uint8Array),
  downloadBlob: (store, { sha256Hex }) => store.get(String(sha256Hex)) ?? null,
  checkBlobExists: (store, { sha256Hex }) => store.has(String(sha256Hex)),
  deleteSyncZone: (store) => store.clear(),
};

const nameOf = ({ entityType, entityId }: Readonly<Record<string, unknown>>) => `${entityType} ${entityId}`;
const fieldsOf = (version: number) => btoa(`version ${version}`);
