import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { v2 as webdav } from 'webdav-server';
import type { HttpTransport } from '#platform';
import { CardsWebDavRemote } from '../folder/CardsWebDavRemote';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';

/** For tests: without the relay, which only browsers need. */
export const directHttp: HttpTransport = { send: ({ url, purpose: _, ...init }) => fetch(url, init) };

/** A real server with an account for anna. */
export class TestWebDavServer {
  /** Those that came, like `GET /corvelin-sync/format.json`. */
  readonly requests: string[] = [];
  /** Answers with this status instead of doing what it is asked. */
  refuse: (request: string) => number | null = () => null;

  private constructor(private readonly server: Server) {}

  static async start(): Promise<TestWebDavServer> {
    const users = new webdav.SimpleUserManager();
    const rights = new webdav.SimplePathPrivilegeManager();
    rights.setRights(users.addUser('anna', 'pässword', false) as webdav.IUser, '/', ['all']);
    const dav = new webdav.WebDAVServer({
      httpAuthentication: new webdav.HTTPBasicAuthentication(users),
      privilegeManager: rights,
      requireAuthentification: true,
    });
    const server = createServer((request, reply) => {
      const name = `${request.method} ${request.url}`;
      started.requests.push(name);
      const status = started.refuse(name);
      if (status === null) dav.executeRequest(request, reply);
      else reply.writeHead(status).end();
    });
    const started = new TestWebDavServer(server);
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
    return started;
  }

  get settings(): CardsSyncSettings {
    const serverUrl = `http://127.0.0.1:${(this.server.address() as AddressInfo).port}`;
    return { ...CardsSyncSettings.none, enabled: true, serverUrl, username: 'anna', password: 'pässword' };
  }

  open(settings: Partial<CardsSyncSettings> = {}): CardsWebDavRemote {
    return new CardsWebDavRemote(directHttp, { ...this.settings, ...settings });
  }

  end(): void {
    this.server.close().closeAllConnections();
  }
}
