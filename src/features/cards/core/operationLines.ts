import { Gzip, gunzipSync, gzipSync, strToU8 } from 'fflate';
import { nextTask } from '#platform';
import { CardsSyncOperation, type ReceivedSyncOperation } from './CardsSyncOperation';
import { crc32 } from './crc32';
import { isJsonMap } from './valueCoding';

/** A segment or checkpoint file, or a line of one, that cannot be read. */
class CardsSyncV2DecodeException extends Error {
  override readonly name = 'CardsSyncV2DecodeException';
}

/** About as many operations as a slow phone handles between two frames. */
const partLength = 300;

/** The content of a segment or checkpoint file: one JSON line for each operation, compressed. */
export function encodeOperationLines(operations: readonly ReceivedSyncOperation[]): Uint8Array {
  return gzipSync(linesOf(operations), { level: 6 });
}

/** The same for any number of operations: others can work in between. */
export async function encodeOperationParts(
  parts: Iterable<readonly ReceivedSyncOperation[]>,
): Promise<Uint8Array<ArrayBuffer>> {
  const chunks: Uint8Array<ArrayBuffer>[] = [];
  const gzip = new Gzip({ level: 6 }, (chunk) => chunks.push(new Uint8Array(chunk)));
  let length = 0;
  for (const part of parts) {
    gzip.push(linesOf(part));
    length += part.length;
    if (length < partLength) continue;
    length = 0;
    await nextTask();
  }
  gzip.push(new Uint8Array(), true);
  return new Uint8Array(await new Blob(chunks).arrayBuffer());
}

/** A line that cannot be read is told and left out. Only a file that is damaged as a whole throws. */
export function decodeOperationLines(
  bytes: Uint8Array,
  onBadLine: (error: CardsSyncV2DecodeException) => void,
): readonly ReceivedSyncOperation[] {
  return decodeLines(unpackLines(bytes), onBadLine);
}

/** The same part by part, cards first, because their items need them. Others can work in between. */
export async function* decodeOperationParts(
  bytes: Uint8Array,
  onBadLine: (error: CardsSyncV2DecodeException) => void,
): AsyncGenerator<readonly ReceivedSyncOperation[]> {
  const lines = unpackLines(bytes);
  const isCard = ({ text }: Line) => text.includes('"entityType":"thread"');
  const cardsFirst = [...lines.filter(isCard), ...lines.filter((line) => !isCard(line))];
  for (let start = 0; start < cardsFirst.length; start += partLength) {
    if (start > 0) await nextTask();
    yield decodeLines(cardsFirst.slice(start, start + partLength), onBadLine);
  }
}

interface Line {
  readonly text: string;
  readonly number: number;
}

function linesOf(operations: readonly ReceivedSyncOperation[]): Uint8Array {
  return strToU8(operations.map((operation) => `${JSON.stringify(CardsSyncOperation.toJson(operation))}\n`).join(''));
}

function unpackLines(bytes: Uint8Array): readonly Line[] {
  const unpacked = decoding('gzip decode failed', () => checkedGunzip(bytes));
  const text = decoding('utf-8 decode failed', () => new TextDecoder('utf-8', { fatal: true }).decode(unpacked));
  return text
    .split(/\r\n|\n|\r/)
    .map((text, index) => ({ text, number: index + 1 }))
    .filter(({ text }) => text);
}

function decodeLines(lines: readonly Line[], onBadLine: (error: CardsSyncV2DecodeException) => void) {
  return lines.flatMap(({ text, number }) => {
    try {
      return [decodeLine(text, number)];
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
