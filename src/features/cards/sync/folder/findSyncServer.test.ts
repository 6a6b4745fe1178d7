import { expect, test } from 'vitest';
import { HttpFailure, type HttpTransport } from '#platform';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';
import { findSyncServer } from './findSyncServer';

const folder = '<d:multistatus xmlns:d="DAV:"><d:response><d:href>/</d:href></d:response></d:multistatus>';

/** Has the files of the users at one address, and a web page at all others of that server. */
class WebServer implements HttpTransport {
  constructor(private readonly files: string) {}

  async send({ url, headers }: Parameters<HttpTransport['send']>[0]): Promise<Response> {
    if (new URL(url).origin !== new URL(this.files).origin) throw new HttpFailure('network', 'connection refused');
    if (!url.startsWith(this.files)) return new Response('<html>Welcome</html>');
    const isAnna = headers?.Authorization === `Basic ${btoa('anna:x')}`;
    return new Response(isAnna ? folder : '', { status: isAnna ? 207 : 401 });
  }
}

test.each([
  ['the address itself', 'https://dav.example.org/anna', 'https://dav.example.org/anna'],
  ['the name of a server', 'cloud.example.org', 'https://cloud.example.org/remote.php/dav/files/anna'],
  ['a server at home without a certificate', 'nas.local:5005', 'http://nas.local:5005'],
])('connects by %s', async (_, serverUrl, address) => {
  const server = new WebServer(address);
  const typed = { ...CardsSyncSettings.none, serverUrl, username: 'anna', password: 'x' };
  expect((await findSyncServer(server, typed)).settings.serverUrl).toBe(address);
  await expect(findSyncServer(server, { ...typed, password: 'wrong' })).rejects.toMatchObject({ kind: 'login' });
});

test.each([
  ['never sends a password openly to a server outside', 'dav.example.org', 'http://dav.example.org', 'offline'],
  ['says that there are no files', 'example.org', 'https://example.org/elsewhere', 'other'],
])('%s', async (_, serverUrl, address, kind) => {
  const typed = { ...CardsSyncSettings.none, serverUrl, username: 'anna', password: 'x' };
  await expect(findSyncServer(new WebServer(address), typed)).rejects.toMatchObject({ kind });
});
