import { gunzipSync, gzipSync, strFromU8, strToU8 } from 'fflate';
import { CardsSyncOperation, type ReceivedSyncOperation } from './CardsSyncOperation';
import { isJsonMap } from './valueCoding';

/** The content of a segment or checkpoint file: one JSON line for each operation, compressed. */
export function encodeOperationLines(operations: readonly ReceivedSyncOperation[]): Uint8Array {
  const lines = operations.map((operation) => `${JSON.stringify(CardsSyncOperation.toJson(operation))}\n`);
  return gzipSync(strToU8(lines.join('')), { level: 6 });
}

export function decodeOperationLines(bytes: Uint8Array): readonly ReceivedSyncOperation[] {
  const lines = strFromU8(gunzipSync(bytes)).split('\n').filter(Boolean);
  return lines.map((line) => {
    const json: unknown = JSON.parse(line);
    if (!isJsonMap(json)) throw new TypeError('A line holds no operation');
    return CardsSyncOperation.fromJson(json);
  });
}
