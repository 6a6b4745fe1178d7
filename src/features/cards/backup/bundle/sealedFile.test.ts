import { unzipSync } from 'fflate';
import { expect, test, vi } from 'vitest';
import { memoryFolder, writeInPlace } from '#platform';
import { bundlePayloadKey } from './bundlePayloadKey';
import { SealedFile, sealFile } from './sealedFile';
import { ZipArchive } from './ZipArchive';
import { zipStream } from './zipStream';

const sample = (length: number) =>
  new Uint8Array(length).map((_, index) => (index * 2654435761) >>> ((index >> 12) % 24));

async function seal(text: Blob): Promise<Blob> {
  const handle = await memoryFolder().getFileHandle('sealed', { create: true });
  return writeInPlace(handle, (file) => sealFile(text.stream(), file));
}

test('the key comes from both tables and the label', async () => {
  const digits = (first: number) => Buffer.from(sample(32).map((_, place) => first + place)).toString('hex');
  const key = await bundlePayloadKey([digits(0), digits(32)]);
  expect(Buffer.from(key).toString('hex')).toBe('c1c1f333b99b3492e50a629d92725f8a1f9ededfff91e004cfc6435eaa8c81ac');
});

test.each([0, 1, 15, 16, 17, 70_000, (1 << 20) - 1, 1 << 20, (1 << 20) + 1, 3_500_003])(
  "the browser's own AES-GCM opens a sealed text of %i bytes",
  async (length) => {
    const text = sample(length);
    const sealed = await seal(new Blob([text]));
    const bytes = new Uint8Array(await sealed.arrayBuffer());
    const key = await crypto.subtle.importKey('raw', await bundlePayloadKey(), 'AES-GCM', false, ['decrypt']);
    const parameters = { name: 'AES-GCM', iv: bytes.slice(8, 20), additionalData: bytes.slice(0, 8) };
    const joined = await new Blob([bytes.slice(36), bytes.slice(20, 36)]).arrayBuffer();
    expect(Buffer.compare(Buffer.from(await crypto.subtle.decrypt(parameters, key, joined)), text)).toBe(0);

    const opened = await SealedFile.open(sealed);
    const start = Math.floor(length / 3);
    const part = new Uint8Array(await new Response(opened.read(start, length)).arrayBuffer());
    expect(Buffer.compare(part, text.subarray(start))).toBe(0);
  },
);

test('a sealed archive gives its files back, and others can read it', async () => {
  const text = 'Grüße '.repeat(10_000);
  const photo = sample(3_000_000);
  const archive = zipStream([
    { name: 'cards.json', content: new Blob([text]), isCompressed: true },
    { name: 'blobs/ä', content: new Blob([photo]), isCompressed: false },
    { name: 'blobs/empty', content: new Blob([]), isCompressed: false },
  ]);
  const zip = await new Response(archive).blob();
  const files = unzipSync(new Uint8Array(await zip.arrayBuffer()));
  expect(new TextDecoder().decode(files['cards.json'])).toBe(text);

  const opened = await ZipArchive.open(await SealedFile.open(await seal(zip)));
  expect(opened.names).toEqual(['cards.json', 'blobs/ä', 'blobs/empty']);
  expect(await new Response(await opened.read('cards.json')).text()).toBe(text);
  expect(Buffer.compare(new Uint8Array(await new Response(await opened.read('blobs/ä')).arrayBuffer()), photo)).toBe(0);
  expect((await new Response(await opened.read('blobs/empty')).arrayBuffer()).byteLength).toBe(0);
});

test.each([
  ['while the clock shows 1970', '1970-01-01', 'UTC'],
  ['while the clock shows 2107', '2107-01-01', 'UTC'],
  ['after a flight west since the app began', '2027-01-02', 'Pacific/Honolulu'],
])('an archive is also made %s', async (_, now, zone) => {
  vi.useFakeTimers({ now: Date.parse(now), toFake: ['Date'] });
  vi.stubEnv('TZ', zone);
  const archive = zipStream([{ name: 'cards.json', content: new Blob(['Kept']), isCompressed: true }]);
  const zip = new Response(archive).arrayBuffer().finally(() => {
    vi.unstubAllEnvs();
    vi.useRealTimers();
  });
  const files = unzipSync(new Uint8Array(await zip));
  expect(new TextDecoder().decode(files['cards.json'])).toBe('Kept');
});
