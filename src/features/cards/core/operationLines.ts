import { gunzipSync, gzipSync, strToU8 } from 'fflate';
import { CardsSyncOperation, type ReceivedSyncOperation } from './CardsSyncOperation';
import { crc32 } from './crc32';
import { isJsonMap } from './valueCoding';

/** A segment or checkpoint file, or a line of one, that cannot be read. */
export class CardsSyncV2DecodeException extends Error {
  override readonly name = 'CardsSyncV2DecodeException';
}

/** The content of a segment or checkpoint file: one JSON line for each operation, compressed. */
export function encodeOperationLines(operations: readonly ReceivedSyncOperation[]): Uint8Array {
  const lines = operations.map((operation) => `${JSON.stringify(CardsSyncOperation.toJson(operation))}\n`);
  return gzipSync(strToU8(lines.join('')), { level: 6 });
}

/** A line that cannot be read is told and left out. Only a file that is damaged as a whole throws. */
export function decodeOperationLines(
  bytes: Uint8Array,
  onBadLine: (error: CardsSyncV2DecodeException) => void,
): readonly ReceivedSyncOperation[] {
  const unpacked = decoding('gzip decode failed', () => checkedGunzip(bytes));
  const text = decoding('utf-8 decode failed', () => new TextDecoder('utf-8', { fatal: true }).decode(unpacked));
  return text.split(/\r\n|\n|\r/).flatMap((line, index) => {
    if (!line) return [];
    try {
      return [decodeLine(line, index + 1)];
    } catch (error) {
      if (!(error instanceof CardsSyncV2DecodeException)) throw error;
      onBadLine(error);
      return [];
    }
  });
}

function decodeLine(line: string, number: number): ReceivedSyncOperation {
  const json = decoding(`malformed JSON at line ${number}`, (): unknown => JSON.parse(line));
  if (!isJsonMap(json)) {
    const type = json === null ? 'null' : Array.isArray(json) ? 'array' : typeof json;
    throw new CardsSyncV2DecodeException(`expected JSON object at line ${number}, got ${type}`);
  }
  return decoding(`malformed operation at line ${number}`, () => CardsSyncOperation.fromJson(json));
}

function decoding<T>(failure: string, decode: () => T): T {
  try {
    return decode();
  } catch (error) {
    throw new CardsSyncV2DecodeException(`${failure}: ${error}`);
  }
}

/** The unpacking itself overlooks changed bytes, which would reach the notes as other letters. */
function checkedGunzip(bytes: Uint8Array): Uint8Array {
  const unpacked = gunzipSync(bytes);
  const expected = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength).getUint32(bytes.length - 8, true);
  if (crc32(unpacked) !== expected) throw new Error('The checksum differs');
  return unpacked;
}
