/*
 * Wraps the shell's record channel in typed calls. Each method goes through `call`, which refuses
 * on a platform without support and turns an error answer into a classified failure. Answers are
 * untyped, so they are checked or converted on the way out. The error texts are built here as
 * well, since the failure is classified by its text.
 */
import type { NativeAnswer, NativeChannel, NativeValues, Remote } from '#platform';
import { cloudFailure } from '../remote/cloudFailure';
import { RemoteFailure } from '../remote/SyncRemote';
import { type CardsNativeSendOutcome, CardsNativeSyncRecord, sendOutcomeFromMap } from './CardsNativeSyncRecord';

export const nativeSyncChannel = 'corvelin/cloudkit_native_sync';

/**
 * The records in the platform's cloud, as the native shell reaches them. It fails with a `RemoteFailure` alone.
 *
 * Besides what stands here the shell answers `accountStatus` with `available`, `no_account`, `restricted`,
 * `could_not_determine` or `temporarily_unavailable`. It calls `accountStatusChanged`, `remoteChangeNotification` and
 * `blobTransferProgress` with `direction`, `sha256Hex` and `fraction`. Its failures name their code: `[ck_quota_exceeded]`,
 * or how long to wait: `retryAfter=2.5s`.
 */
export class CardsCloudKitNativeBridge {
  constructor(private readonly native: Remote<NativeChannel>) {}

  /**
   * An error counts as not available, so this answers false where the other calls would reject.
   */
  async isAvailable(): Promise<boolean> {
    if (!(await this.native.isSupported())) return false;
    return (await this.call('isAvailable').catch(() => false)) === true;
  }

  /** Null while nobody is signed in. */
  async readAccountId(): Promise<string | null> {
    const id = await this.call('accountId');
    // A blank id counts as nobody signed in, and ` anna ` as `anna`, so that stray spaces do not
    // look like another account.
    return typeof id === 'string' ? id.trim() || null : null;
  }

  async ensureZoneAndSubscription(): Promise<void> {
    await this.call('ensureZoneAndSubscription');
  }

  async restoreState(state: Uint8Array): Promise<void> {
    await this.call('restoreState', { state });
  }

  async exportState(): Promise<Uint8Array<ArrayBuffer>> {
    return bytesOf(await this.call('exportState'));
  }

  /** Since the restored state. */
  async fetchChanges(): Promise<readonly CardsNativeSyncRecord[]> {
    // An answer that is not a list counts as no changes.
    return listOf(await this.call('fetchChanges')).map(CardsNativeSyncRecord.fromMap);
  }

  /**
   * Saves and deletions have separate shell methods, and a kind with no records makes no call.
   * Saves go first, so they may be queued already when the deletions fail. Queued records still
   * need `sendChanges`.
   */
  async enqueue(records: readonly CardsNativeSyncRecord[]): Promise<void> {
    const saves = records.filter(({ isDeleted }) => !isDeleted);
    const tombstones = records.filter(({ isDeleted }) => isDeleted);
    if (saves.length > 0) await this.call('enqueueSaves', { records: saves });
    if (tombstones.length > 0) await this.call('enqueueTombstones', { records: tombstones });
  }

  async sendChanges(): Promise<readonly CardsNativeSendOutcome[]> {
    return listOf(await this.call('sendChanges')).map(sendOutcomeFromMap);
  }

  async checkBlobExists(sha256Hex: string): Promise<boolean> {
    // An answer other than true counts as absent.
    return (await this.call('checkBlobExists', { sha256Hex })) === true;
  }

  async uploadBlob(sha256Hex: string, bytes: Uint8Array): Promise<void> {
    await this.call('uploadBlob', { sha256Hex, bytes });
  }

  async downloadBlob(sha256Hex: string): Promise<Uint8Array<ArrayBuffer>> {
    return bytesOf(await this.call('downloadBlob', { sha256Hex }));
  }

  async deleteRemoteData(): Promise<void> {
    await this.call('deleteRemoteData');
  }

  private async call(method: string, values?: NativeValues): Promise<unknown> {
    if (!(await this.native.isSupported())) {
      throw new RemoteFailure('other', 'CloudKit-native sync is only supported on iOS device builds');
    }
    const answer = await this.native.invoke(nativeSyncChannel, method, values);
    // `cloudFailure` sees the text alone, so code, message and details must all be in it.
    if ('error' in answer) throw cloudFailure(nativeChannelErrorText(method, answer.error));
    return answer.result;
  }
}

type NativeFailure = Extract<NativeAnswer, { readonly error: unknown }>['error'];

/**
 * Code `ck_3` with the message `No room` from `sendChanges` reads
 * `cloudkit_native_sync.sendChanges failed (ck_3): No room`. Without a message the code takes its
 * place.
 */
export function nativeChannelErrorText(method: string, { code, message, details }: NativeFailure): string {
  const described = details === null || details === undefined ? '' : describeErrorDetails(details);
  // Details that describe to nothing, such as an empty list, add no suffix.
  const suffix = described && ` | details: ${described}`;
  const text = message?.trim();
  const start = `cloudkit_native_sync.${method} failed`;
  return text ? `${start} (${code}): ${text}${suffix}` : `${start}: ${code}${suffix}`;
}

/**
 * Keeps texts short by taking three items of a list and six entries of an object at each level: `{
 * a: [1, 2, 3, 4] }` gives `a=1; 2; 3`.
 */
function describeErrorDetails(value: unknown): string {
  if (Array.isArray(value)) return value.slice(0, 3).map(describeErrorDetails).join('; ');
  if (typeof value === 'object' && value !== null) {
    const entries = Object.entries(value).slice(0, 6);
    return entries.map(([key, part]) => `${key}=${describeErrorDetails(part)}`).join(', ');
  }
  // Line breaks and runs of spaces become one space, so the failure stays on one line.
  return String(value).replace(/\s+/g, ' ').trim();
}

const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

/** Some shells hand over bytes as a list of numbers. */
export function bytesOf(value: unknown): Uint8Array<ArrayBuffer> {
  // Either form is copied into a new array with a buffer of its own. A value of another type gives
  // no bytes, so callers to whom null matters must check before.
  return value instanceof Uint8Array || Array.isArray(value) ? new Uint8Array(value) : new Uint8Array();
}
