import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Host, startHost } from './startHost';

const outer = mkdtempSync(join(tmpdir(), 'files-'));
const folder = join(outer, 'app');
let host: Host;
beforeAll(async () => {
  mkdirSync(join(folder, 'assets/images'), { recursive: true });
  writeFileSync(join(outer, 'private.json'), 'private');
  writeFileSync(join(folder, 'index.html'), 'page');
  writeFileSync(join(folder, 'assets/a-1.js'), 'long');
  writeFileSync(join(folder, 'assets/a-1.js.br'), 'short');
  writeFileSync(join(folder, 'assets/images/a.webp'), 'picture');
  host = await startHost({ folder, port: 0, publicOrigin: 'https://notes.example' });
});
afterAll(async () => {
  await host.close();
  rmSync(outer, { recursive: true });
});

const immutable = 'public, max-age=31536000, immutable';
test.each([
  ['the page', '/', {}, 200, 'no-cache', 'page'],
  ['the page through the own server', '/', { host: 'notes.example' }, 200, 'no-cache', 'page'],
  ['the page by a foreign name', '/', { host: 'elsewhere.example' }, 421, undefined, /own page/],
  ['a packed script', '/assets/a-1.js', { 'accept-encoding': 'gzip, br' }, 200, immutable, 'short'],
  ['a plain script', '/assets/a-1.js', {}, 200, immutable, 'long'],
  ['a picture', '/assets/images/a.webp', {}, 200, 'no-cache', 'picture'],
  ['a file outside', '/assets/..%2f..%2fprivate.json', {}, 404, undefined, /no such file/],
  ['a path without names', '//', {}, 404, undefined, /no such file/],
  ['a file of what looks like another host', '//private.json', {}, 404, undefined, /no such file/],
  ['a file above', '/../private.json', {}, 404, undefined, /no such file/],
])('%s', async (_, path, headers, status, caching, text) => {
  const { port } = new URL(host.url);
  const reply = await new Promise<{ status?: number | undefined; caching?: string | undefined; text: string }>(
    (resolve) => {
      request({ port, path, headers: { host: `localhost:${port}`, ...headers } }, async (answer) => {
        const body = String(Buffer.concat(await answer.toArray()));
        resolve({ status: answer.statusCode, caching: answer.headers['cache-control'], text: body });
      }).end();
    },
  );
  expect(reply).toEqual({ status, caching, text: typeof text === 'string' ? text : expect.stringMatching(text) });
});
