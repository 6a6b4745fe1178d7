import type { CardsSyncV2Head } from './CardsSyncV2Head';
import { integerIn, parseObject, textIn } from './remoteRecords';

/** What this device has taken in from another one. */
export interface CardsSyncV2PullCursor {
  readonly remoteDeviceFolder: string;
  readonly seenGeneration: number;
  readonly seenHeadHash: string;
  readonly seenBaseCheckpointPath: string;
  readonly seenSegmentPaths: readonly string[];
  readonly observedAtMicros: number;
  /** How the server lists this head and no later one, so that it need not be read to be known; null until that is sure. */
  readonly listedAs: string | null;
}

export const CardsSyncV2PullCursor = {
  ofHead(head: CardsSyncV2Head, observedAtMicros: number): CardsSyncV2PullCursor {
    return {
      remoteDeviceFolder: head.deviceId,
      seenGeneration: head.generation,
      seenHeadHash: head.headHash,
      seenBaseCheckpointPath: head.baseCheckpointPath,
      seenSegmentPaths: head.segmentPaths,
      observedAtMicros,
      listedAs: null,
    };
  },

  /** Throws when it is none. */
  parse(text: string): CardsSyncV2PullCursor {
    const json = parseObject(text);
    const paths = Array.isArray(json.seenSegmentPaths) ? json.seenSegmentPaths : [];
    return {
      remoteDeviceFolder: textIn(json, 'remoteDeviceFolder'),
      seenGeneration: integerIn(json, 'seenGeneration'),
      seenHeadHash: textIn(json, 'seenHeadHash'),
      seenBaseCheckpointPath: textIn(json, 'seenBaseCheckpointPath'),
      seenSegmentPaths: paths.map((path) => String(path ?? '')).filter(Boolean),
      observedAtMicros: integerIn(json, 'observedAtMicros'),
      listedAs: textIn(json, 'listedAs') || null,
    };
  },
};
