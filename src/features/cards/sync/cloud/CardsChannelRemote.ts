/*
 * Gives sync a file-like view of the platform's cloud, though the native shell offers no general
 * file access. Each path is sorted by its form into format, head, blob, segment or checkpoint, and
 * each kind has its own shell method. Calls go through `call`, which checks for support first and
 * turns an error answer into a failure. Listing is pieced together from the heads, because the
 * shell names no other files.
 */
import type { NativeChannel, NativeValues, Remote } from '#platform';
import { CardsSyncV2Head } from '../remote/CardsSyncV2Head';
import { cloudFailure } from '../remote/cloudFailure';
import { parsedOrNull } from '../remote/remoteRecords';
import { RemoteFailure, type RemoteFile, type SyncRemote } from '../remote/SyncRemote';
import { bytesOf } from './CardsCloudKitNativeBridge';

const stores = {
  iCloud: { channel: 'corvelin/icloud_sync', name: 'iCloud' },
  cloudKit: { channel: 'corvelin/cloudkit_sync', name: 'CloudKit' },
} as const;

/** The files of one user in the platform's cloud, as its drive or as its documents keep them. */
export class CardsChannelRemote implements SyncRemote {
  private readonly store: (typeof stores)[keyof typeof stores];

  constructor(
    private readonly native: Remote<NativeChannel>,
    backend: keyof typeof stores,
    private readonly rootPath: string,
    private readonly deviceFolderName: string,
  ) {
    this.store = stores[backend];
  }

  /**
   * An error counts as not available, so callers can ask this without catching anything.
   */
  async isAvailable(): Promise<boolean> {
    if (!(await this.native.isSupported())) return false;
    return (await this.call('isAvailable').catch(() => false)) === true;
  }

  /** With everything that devices published there, of the documents alone. */
  async deleteSyncZone(): Promise<void> {
    await this.call('deleteSyncZone', {});
  }

  /** The shell lists heads by their device, and names no other files. */
  async list(folder: string): Promise<readonly RemoteFile[]> {
    if (folder === 'heads') {
      const devices = await this.call('listHeadDeviceFolders', { rootPath: this.rootPath });
      // An answer that is not a list counts as no devices.
      const names = Array.isArray(devices) ? devices.map(String) : [];
      const heads = await Promise.all(names.map((name) => this.readText(`heads/${name}.json`)));
      return names.flatMap((name, place) => {
        // `Promise.all` keeps the order, so the same place in both lists belongs to the same
        // device. One whose head is null or empty is left out.
        const head = heads[place];
        return head ? [fileOf(`${name}.json`, head)] : []; // Its content is its tag.
      });
    }
    // `devices/device-a/segments` gives `device-a`. Another folder matches nothing and so lists as
    // empty.
    const [, device] = /^devices\/([^/]+)\/segments$/.exec(folder) ?? [];
    const head = device && (await this.readText(`heads/${device}.json`));
    // A segment shows up here once its device's head names it. Without a readable head the list is
    // empty.
    const paths = (head && parsedOrNull(() => CardsSyncV2Head.parse(head))?.segmentPaths) || [];
    const found = await Promise.all(paths.map((path) => this.find(path)));
    return found.filter((file) => file !== null);
  }

  async find(path: string): Promise<RemoteFile | null> {
    const hash = hashIn(path);
    const isThere = hash
      ? await this.call('checkBlobExists', { rootPath: this.rootPath, sha256Hex: hash })
      : await this.call('checkV2FileExists', { rootPath: this.rootPath, relativePath: path });
    // The name is the last part of the path. The tag is null because the shell tells that the file
    // is there, not what it holds.
    return isThere === true ? fileOf(path.slice(path.lastIndexOf('/') + 1), null) : null;
  }

  async read(path: string): Promise<Uint8Array<ArrayBuffer>> {
    // `missing` throws, so a text that is absent or empty ends as a failure and not as empty
    // content.
    if (isText(path)) return new TextEncoder().encode((await this.readText(path)) ?? this.missing('String'));
    const { rootPath } = this;
    const hash = hashIn(path);
    const content = hash
      ? await this.call('downloadBlob', { rootPath, sha256Hex: hash })
      : await this.call(`download${kindOf(path)}`, { rootPath, relativePath: path });
    // The check for null has to come first, since `bytesOf` would turn null into an empty file.
    return bytesOf(content ?? this.missing('binary'));
  }

  /**
   * Gives the written text as the tag of a format or head, the same tag that `list` gives for a
   * head, and null for other files.
   */
  async write(path: string, content: Uint8Array<ArrayBuffer> | Blob): Promise<string | null> {
    const { rootPath, deviceFolderName } = this;
    const bytes = content instanceof Blob ? new Uint8Array(await content.arrayBuffer()) : content;
    const hash = hashIn(path);
    if (hash) await this.call('uploadBlob', { rootPath, sha256Hex: hash, bytes });
    else if (isText(path)) {
      const body = new TextDecoder().decode(bytes);
      if (path === 'format.json') await this.call('uploadFormat', { rootPath, body });
      else await this.call('uploadHead', { rootPath, deviceFolderName, body });
      return body;
    } else {
      const fileName = path.slice(path.lastIndexOf('/') + 1);
      const stored = await this.call(`upload${kindOf(path)}`, { rootPath, deviceFolderName, fileName, bytes });
      // A null answer to an upload counts as a failure; otherwise a head could come to name a file
      // that was not stored.
      if (stored === null) this.missing('String');
    }
    return null;
  }

  async delete(path: string): Promise<void> {
    await this.call('deleteV2File', { rootPath: this.rootPath, relativePath: path });
  }

  async makeFolder(path: string): Promise<void> {
    const { rootPath, deviceFolderName } = this;
    // One call lays out the folders and takes no path, so it does the same for each folder asked
    // for. Blob folders need no call.
    if (!path.startsWith('blobs')) await this.call('ensureV2Layout', { rootPath, deviceFolderName });
  }

  private async readText(path: string): Promise<string | null> {
    const { rootPath } = this;
    // A path that is no head reads the format file, so callers must pass nothing but these two
    // kinds.
    const [, remoteDeviceFolder] = /^heads\/(.+)\.json$/.exec(path) ?? [];
    const text = remoteDeviceFolder
      ? await this.call('downloadHead', { rootPath, remoteDeviceFolder })
      : await this.call('downloadFormat', { rootPath });
    return typeof text === 'string' && text ? text : null;
  }

  /**
   * The return type `never` lets this stand after `??` where a value is expected.
   */
  private missing(expected: 'String' | 'binary'): never {
    throw new RemoteFailure('missing', `${this.store.name} returned null where ${expected} expected`);
  }

  private async call(method: string, values?: NativeValues): Promise<unknown> {
    const { channel, name } = this.store;
    if (!(await this.native.isSupported())) {
      throw new RemoteFailure('other', `This platform does not support ${name} sync`);
    }
    const answer = await this.native.invoke(channel, method, values);
    // An empty message falls back to the code, so the failure has some text to be judged by.
    if ('error' in answer) throw cloudFailure(answer.error.message || answer.error.code);
    return answer.result;
  }
}

const isText = (path: string) => path === 'format.json' || path.startsWith('heads/');
/**
 * What is neither text nor blob nor segment counts as a checkpoint, so `isText` and `hashIn` have
 * to be asked first.
 */
const kindOf = (path: string) => (path.includes('/segments/') ? 'Segment' : 'Checkpoint');
/**
 * `blobs/ab/abcd` gives `abcd`, while `blobs/abcd` gives null because a folder must stand between.
 */
const hashIn = (path: string) => /^blobs\/.*\/([^/]+)$/.exec(path)?.[1] ?? null;
const fileOf = (name: string, tag: string | null) => ({ name, isFolder: false, tag, modified: null, size: null });
