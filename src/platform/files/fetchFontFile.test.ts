import { afterEach, expect, test, vi } from 'vitest';
import { fetchFontFile } from './fetchFontFile';
import { memoryFolder } from './memoryFolder';

afterEach(() => void vi.unstubAllGlobals());

const font = new Uint8Array(10_000);
font.set([...'OTTO'].map((letter) => letter.charCodeAt(0)));

async function fileText(folder: FileSystemDirectoryHandle, name: string): Promise<Uint8Array> {
  const file = await (await folder.getFileHandle(name)).getFile();
  return new Uint8Array(await file.arrayBuffer());
}

async function keep(folder: FileSystemDirectoryHandle, name: string, content: Uint8Array<ArrayBuffer>): Promise<void> {
  const writer = (await (await folder.getFileHandle(name, { create: true })).createWritable()).getWriter();
  await writer.write(content);
  await writer.close();
}

test.each([
  ['goes on where it broke off', 206, 5000, [0.5, 1], ['bytes=5000-']],
  ['starts anew when the server sends everything', 200, 5000, [0, 1], ['bytes=5000-']],
  ['starts anew when the server knows no such part', 416, 5000, [0, 1], ['bytes=5000-', undefined]],
  ['starts at the beginning', 200, 0, [0, 1], [undefined]],
])('a font download %s', async (_, status, held, progress, ranges) => {
  const folder = memoryFolder();
  if (held) await keep(folder, 'a.otf.part', font.slice(0, held));
  const asked: (string | undefined)[] = [];
  vi.stubGlobal('fetch', async (_url: string, { headers }: { headers: { range?: string } }) => {
    asked.push(headers.range);
    if (status === 416 && headers.range) return new Response(null, { status });
    if (status !== 206) return new Response(font, { headers: { 'content-length': '10000' } });
    return new Response(font.slice(held), { status, headers: { 'content-range': 'bytes 5000-9999/10000' } });
  });
  const seen: (number | null)[] = [];
  await fetchFontFile(folder, 'a.otf', '/fonts/a.otf', (fraction) => seen.push(fraction));
  expect([seen, asked]).toEqual([progress, ranges]);
  expect(await fileText(folder, 'a.otf')).toEqual(font);
  await expect(folder.getFileHandle('a.otf.part')).rejects.toThrow();
});

test('an error page is no font, and the next try does not go on from it', async () => {
  const folder = memoryFolder();
  const fetched = () => fetchFontFile(folder, 'a.otf', '/fonts/a.otf', () => {});
  vi.stubGlobal('fetch', async () => new Response('<html>'));
  await expect(fetched()).rejects.toThrow('Downloaded file is not a font');
  await expect(folder.getFileHandle('a.otf.part')).rejects.toThrow();
  vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }));
  await expect(fetched()).rejects.toThrow('Font download failed with HTTP 404');
});
