import type { ServerResponse } from 'node:http';

/** The page tells the host's own refusals from those of a server in front by the header. */
export function refuse(reply: ServerResponse, status: number, kind: string, message: string): void {
  reply.writeHead(status, { 'relay-failure': kind, 'content-type': 'text/plain; charset=utf-8' });
  reply.end(message);
}
