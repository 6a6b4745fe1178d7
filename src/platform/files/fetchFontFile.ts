import { moveFile } from './moveFile';
import { writeFile } from './writeFile';

/** Gets a fraction from 0 to 1, or null while the whole size is unknown. */
export type DownloadProgress = (fraction: number | null) => void;

const patienceMillis = 30_000;

/** Fetches a file into a folder. What came before a connection broke stays in `name.part`; the next try goes on there. */
export async function fetchFontFile(
  folder: FileSystemDirectoryHandle,
  name: string,
  url: string,
  onProgress: DownloadProgress,
): Promise<void> {
  const part = await folder.getFileHandle(`${name}.part`, { create: true });
  const held = await part.getFile();
  let reply = await request(url, held.size);
  if (reply.status === 416) reply = await request(url, 0);
  if (reply.status !== 200 && reply.status !== 206) throw new Error(`Font download failed with HTTP ${reply.status}`);

  // As a copy: the file is about to be written anew.
  const kept = reply.status === 206 ? await held.arrayBuffer() : new ArrayBuffer();
  const pieces: BlobPart[] = [kept];
  const total = totalSize(reply, kept.byteLength);
  let received = kept.byteLength;
  const report = () => onProgress(total ? Math.min(received / total, 1) : null);
  report();
  try {
    const reader = reply.body?.getReader();
    for (let chunk = await reader?.read(); chunk && !chunk.done; chunk = await reader?.read()) {
      pieces.push(chunk.value);
      received += chunk.value.length;
      report();
    }
  } finally {
    await writeFile(folder, part.name, new Blob(pieces));
  }
  await checkIsFont(await part.getFile()).catch(async (error) => {
    await folder.removeEntry(part.name); // Going on from a wrong start would fail forever.
    throw error;
  });
  await folder.removeEntry(name).catch(() => {});
  await moveFile(part, folder, name);
}

async function checkIsFont(file: Blob): Promise<void> {
  const start = String.fromCharCode(...new Uint8Array(await file.slice(0, 4).arrayBuffer()));
  if (!['\0\x01\0\0', 'OTTO', 'ttcf', 'true'].includes(start)) throw new Error('Downloaded file is not a font');
}

function request(url: string, from: number): Promise<Response> {
  const tooLong = new AbortController();
  const timer = setTimeout(() => tooLong.abort(new Error('The server does not answer')), patienceMillis);
  const headers: HeadersInit = from > 0 ? { range: `bytes=${from}-` } : {};
  return fetch(url, { headers, signal: tooLong.signal }).finally(() => clearTimeout(timer));
}

function totalSize(reply: Response, kept: number): number | null {
  const whole = /\/\s*(\d+)\s*$/.exec(reply.headers.get('content-range') ?? '')?.[1];
  if (reply.status === 206 && whole) return Number(whole);
  const length = Number(reply.headers.get('content-length'));
  return length > 0 ? length + kept : null;
}
