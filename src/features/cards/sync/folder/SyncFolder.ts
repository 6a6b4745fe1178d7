import type { Clock } from '#platform';
import { CardsSyncV2Head } from '../remote/CardsSyncV2Head';
import { isFailure } from '../remote/isFailure';
import { parsedOrNull } from '../remote/remoteRecords';
import type { RemoteFile, SyncRemote } from '../remote/SyncRemote';
import type { FilePlace } from '../remote/SyncRoute';
import type { SyncTargetState } from '../remote/SyncTargetState';
import { CardsSyncV2Format } from './CardsSyncV2Format';

/** The folder in which all devices of one user meet, as one of them uses it. */
export interface SyncFolder extends FilePlace {
  readonly remote: SyncRemote;
  readonly state: SyncTargetState;
  /** Where this device publishes. */
  readonly deviceFolder: string;
}

/** Null when the device has none. One that is damaged or names what it must not is not trusted. */
export async function readHead(
  remote: SyncRemote,
  deviceFolder: string,
): Promise<CardsSyncV2Head | 'untrusted' | null> {
  const bytes = await orNull(remote.read(headPath(deviceFolder)));
  if (!bytes) return null;
  const head = parsedOrNull(() => CardsSyncV2Head.parse(new TextDecoder().decode(bytes)));
  return head && (await CardsSyncV2Head.isTrustedFor(head, deviceFolder)) ? head : 'untrusted';
}

export const headPath = (deviceFolder: string) => `heads/${deviceFolder}.json`;

/** What every device that ever published last changed, by its folder. */
export type RemoteHeads = ReadonlyMap<string, RemoteFile>;

/** Differs once a listed file was written anew; some servers tell no tag, others no time. */
export const versionOf = ({ tag, modified, size }: RemoteFile) => `${tag} ${modified} ${size}`;

export async function listHeads(remote: SyncRemote): Promise<RemoteHeads> {
  const files = (await orNull(remote.list('heads'))) ?? [];
  const heads = files.filter(({ name, isFolder }) => !isFolder && /^device-.+\.json$/.test(name));
  return new Map(heads.map((file) => [file.name.slice(0, -'.json'.length), file]));
}

/** Null when there is no such file or folder. */
export async function orNull<T>(work: Promise<T>): Promise<T | null> {
  try {
    return await work;
  } catch (error) {
    if (isFailure(error, 'missing')) return null;
    throw error;
  }
}

export async function readFormat(remote: SyncRemote): Promise<CardsSyncV2Format | null> {
  const bytes = await orNull(remote.read('format.json'));
  return bytes && parsedOrNull(() => CardsSyncV2Format.parse(new TextDecoder().decode(bytes)));
}

/** Throws when devices with a later version of the app use the folder by other rules. */
export async function ensureRemoteFormat({ remote, deviceFolder }: SyncFolder, clock: Clock): Promise<void> {
  const format = await readFormat(remote);
  if (format && format.protocolVersion > 2) {
    throw new Error(
      `Remote uses a newer sync protocol (v${format.protocolVersion}). Please upgrade Corvelin to continue syncing.`,
    );
  }
  if (format) return;
  await remote.makeFolder('heads');
  const text = JSON.stringify(CardsSyncV2Format.create(clock.nowMicros(), deviceFolder));
  await remote.write('format.json', new TextEncoder().encode(text));
}
