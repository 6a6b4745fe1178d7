import { sha256 } from 'hash-wasm';
import { integerIn, parseObject, textIn } from './remoteRecords';

/** What one device has published: a checkpoint with all it had, and the changes since, oldest first. */
export interface CardsSyncV2Head {
  /** The folder of the device that published it. */
  readonly deviceId: string;
  readonly generation: number;
  readonly baseCheckpointPath: string;
  readonly segmentPaths: readonly string[];
  readonly publishedAtMicros: number;
  readonly headHash: string;
}

export const CardsSyncV2Head = {
  async create(head: Omit<CardsSyncV2Head, 'headHash'>): Promise<CardsSyncV2Head> {
    const { deviceId, generation, baseCheckpointPath, segmentPaths, publishedAtMicros } = head;
    const headHash = await computeHeadHash(baseCheckpointPath, segmentPaths);
    // Other devices rely on this order of the keys.
    return { deviceId, generation, baseCheckpointPath, segmentPaths, publishedAtMicros, headHash };
  },

  /** Throws when it is none. */
  parse(text: string): CardsSyncV2Head {
    const json = parseObject(text);
    const paths = Array.isArray(json.segmentPaths) ? json.segmentPaths : [];
    return {
      deviceId: textIn(json, 'deviceId'),
      generation: integerIn(json, 'generation'),
      baseCheckpointPath: textIn(json, 'baseCheckpointPath'),
      segmentPaths: paths.map((path) => String(path ?? '')),
      publishedAtMicros: integerIn(json, 'publishedAtMicros'),
      headHash: textIn(json, 'headHash'),
    };
  },

  /** A head names files of its own device alone, and exactly those that it was published with. */
  async isTrustedFor(head: CardsSyncV2Head, deviceFolder: string): Promise<boolean> {
    const { deviceId, baseCheckpointPath, segmentPaths, headHash } = head;
    const hasValidPaths =
      isFileOf(deviceFolder, 'checkpoints', baseCheckpointPath) &&
      segmentPaths.every((path) => isFileOf(deviceFolder, 'segments', path));
    if (!deviceFolder || deviceId !== deviceFolder || !hasValidPaths) return false;
    return headHash === (await computeHeadHash(baseCheckpointPath, segmentPaths));
  },
};

export async function computeHeadHash(baseCheckpointPath: string, segmentPaths: readonly string[]): Promise<string> {
  return `sha256:${await sha256(JSON.stringify({ baseCheckpointPath, segmentPaths }))}`;
}

function isFileOf(deviceFolder: string, kind: 'checkpoints' | 'segments', path: string): boolean {
  const folder = `devices/${deviceFolder}/${kind}/`;
  const name = path.slice(folder.length);
  return path.startsWith(folder) && /^[^/]+\.jsonl\.gz$/.test(name);
}
