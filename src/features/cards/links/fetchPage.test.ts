import { expect, test } from 'vitest';
import type { HttpTransport } from '#platform';
import { fetchIcon } from './fetchPage';

const largest = 256 * 1024;

test.each([
  [largest, 'image/png', largest],
  [largest + 1, 'image/png', null],
  [0, 'image/png', null],
  [10, 'Text/HTML; charset=utf-8', null],
])('an icon of %i bytes as %s is kept: %s', async (size, type, kept) => {
  const reply = new Response(new Uint8Array(size), { headers: { 'content-type': type } });
  const http: HttpTransport = { send: async () => reply };
  expect((await fetchIcon(http, 'https://example.org/icon'))?.size ?? null).toBe(kept);
});
