import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { v2 as webdav } from 'webdav-server';

/** A real WebDAV server on this machine, with an account for anna. */
export class FileServer {
  readonly password = 'hunter-2';
  /** As long as the device that has them did not send them. */
  lacksPhotos = false;
  /** In bytes: what is larger finds no room. */
  largestFile = Number.POSITIVE_INFINITY;
  /** As if anna had chosen another password. */
  refusesLogin = false;

  private constructor(private readonly server: Server) {}

  static async start(): Promise<FileServer> {
    const users = new webdav.SimpleUserManager();
    const rights = new webdav.SimplePathPrivilegeManager();
    const dav = new webdav.WebDAVServer({
      httpAuthentication: new webdav.HTTPBasicAuthentication(users),
      privilegeManager: rights,
      requireAuthentification: true,
    });
    const started = new FileServer(
      createServer((request, reply) => {
        const isAsked = /^(GET|HEAD|PROPFIND)$/.test(request.method ?? '') && request.url?.includes('/blobs/');
        if (started.refusesLogin) reply.writeHead(401, { 'WWW-Authenticate': 'Basic' }).end();
        else if (started.lacksPhotos && isAsked) reply.writeHead(404).end();
        else if (Number(request.headers['content-length']) > started.largestFile)
          request.resume().on('end', () => reply.writeHead(507).end());
        else dav.executeRequest(request, reply);
      }),
    );
    rights.setRights(users.addUser('anna', started.password, false) as webdav.IUser, '/', ['all']);
    await new Promise<void>((resolve) => started.server.listen(0, '127.0.0.1', resolve));
    return started;
  }

  get address(): string {
    return `127.0.0.1:${(this.server.address() as AddressInfo).port}`;
  }

  end(): void {
    this.server.close().closeAllConnections();
  }
}
