import type { CardsSyncV2Head } from '../remote/CardsSyncV2Head';
import { concernsServer } from '../remote/isFailure';
import { orNull, readHead, type SyncFolder } from './SyncFolder';

/** The files that this device publishes. Only what its head names counts. */
export class PublishedFiles {
  constructor(private readonly folder: SyncFolder) {}

  async write(kind: 'checkpoints' | 'segments', generation: number, content: Uint8Array<ArrayBuffer>): Promise<string> {
    const name = `${String(generation).padStart(12, '0')}_${crypto.randomUUID()}.jsonl.gz`;
    const path = `devices/${this.folder.deviceFolder}/${kind}/${name}`;
    this.folder.state.noteSent(path, content.length);
    await this.folder.remote.write(path, content);
    this.folder.record('v2_segment_uploaded', { generation, bytes: content.length, path });
    return path;
  }

  /** What fails, or the end of the app leaves there, goes the next time. */
  async deleteOutdated(before: CardsSyncV2Head): Promise<void> {
    const { remote, state } = this.folder;
    for (const path of state.listOutdated(before)) {
      const failure = await remote.delete(path).catch((error) => error);
      if (concernsServer(failure)) return;
      if (!failure) state.noteDeleted(path);
    }
  }

  /** Null also when others could not trust it. */
  async readHead(): Promise<CardsSyncV2Head | null> {
    const head = await readHead(this.folder.remote, this.folder.deviceFolder);
    return head === 'untrusted' ? null : head;
  }

  /** Whether the others can read all that it names. */
  async areWhole({ baseCheckpointPath, segmentPaths }: CardsSyncV2Head): Promise<boolean> {
    const { remote, deviceFolder, state } = this.folder;
    const checkpoint = await remote.find(baseCheckpointPath);
    if (!checkpoint || !state.isWhole(baseCheckpointPath, checkpoint)) return false;
    const segmentsPath = `devices/${deviceFolder}/segments`;
    const segments = await orNull(remote.list(segmentsPath));
    if (!segments) await remote.makeFolder(segmentsPath); // Some servers drop empty folders.
    const files = new Map(segments?.map((file) => [file.name, file]));
    return segmentPaths.every((path) => {
      const file = files.get(path.slice(path.lastIndexOf('/') + 1));
      return file && state.isWhole(path, file);
    });
  }
}
