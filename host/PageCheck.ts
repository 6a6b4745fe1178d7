import { randomBytes, timingSafeEqual } from 'node:crypto';
import type { IncomingMessage } from 'node:http';

/** Tells the app's own page from everyone else who can reach this port. */
export class PageCheck {
  /** New with every start; only the app's own page can read it. */
  readonly secret = randomBytes(32).toString('base64url');
  private readonly origins: readonly string[];
  private readonly hosts: readonly string[];
  private readonly loopbackAddress: string;

  constructor(localOrigin: string, publicOrigin?: string) {
    const origins = publicOrigin ? [localOrigin, new URL(publicOrigin).origin] : [localOrigin];
    this.loopbackAddress = `127.0.0.1:${new URL(localOrigin).port}`;
    this.origins = origins;
    // A server in front may pass on either its own name or the address that it connects to.
    this.hosts = [...origins.map((origin) => new URL(origin).host), ...(publicOrigin ? [this.loopbackAddress] : [])];
  }

  /** False for a foreign name that was pointed at this machine to get around the browser's origin rules. */
  isOwnHost(request: IncomingMessage): boolean {
    return this.hosts.includes(request.headers.host ?? '');
  }

  isLoopbackAddress(request: IncomingMessage): boolean {
    return request.headers.host === this.loopbackAddress;
  }

  isOwnPage({ headers }: IncomingMessage): boolean {
    const site = headers['sec-fetch-site'];
    if (site !== undefined && site !== 'same-origin') return false;
    return headers.origin === undefined || this.origins.includes(headers.origin);
  }

  hasSecret({ headers }: IncomingMessage): boolean {
    const given = Buffer.from(String(headers['relay-secret'] ?? ''));
    const wanted = Buffer.from(this.secret);
    return given.length === wanted.length && timingSafeEqual(given, wanted);
  }
}
