import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join } from 'node:path';
import { pipeline } from 'node:stream/promises';

const types: Readonly<Record<string, string>> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.mjs': 'text/javascript; charset=utf-8',
  '.otf': 'font/otf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};

// Workers take the policy of their own script, so every file carries it.
const safety = {
  'content-security-policy': [
    "default-src 'self'",
    "script-src 'self' 'wasm-unsafe-eval'",
    "img-src 'self' blob: data:",
    "media-src 'self' blob:",
    "connect-src 'self' blob:", // A note as a picture takes in the pictures that it shows.
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
    "frame-ancestors 'none'",
  ].join('; '),
  'referrer-policy': 'no-referrer',
  'x-content-type-options': 'nosniff',
};

/** The files of the built app. The build has laid a compressed twin (`.br`) beside each large text. */
export class StaticFiles {
  constructor(private readonly folder: string) {}

  async answer(path: string, request: IncomingMessage, reply: ServerResponse): Promise<void> {
    for (const [name, value] of Object.entries(safety)) reply.setHeader(name, value);
    const isRead = request.method === 'GET' || request.method === 'HEAD';
    if (!isRead) return void reply.writeHead(405, { allow: 'GET, HEAD' }).end();
    const name = path === '/' ? '/index.html' : path;
    // The build names its files plainly; an encoded character can only be an attempt to leave the folder.
    const file = /^[\w./-]+$/.test(name) ? await this.find(name, request) : null;
    if (!file) return void reply.writeHead(404).end('There is no such file.');

    reply.setHeader('content-type', types[extname(name)] ?? 'application/octet-stream');
    reply.setHeader('vary', 'accept-encoding');
    reply.setHeader('etag', file.tag);
    // Files right in /assets carry a digest of their content in the name; the pictures in its folders do not.
    const isFixed = /^\/assets\/[^/]+$/.test(name);
    reply.setHeader('cache-control', isFixed ? 'public, max-age=31536000, immutable' : 'no-cache');
    if (request.headers['if-none-match'] === file.tag) return void reply.writeHead(304).end();
    if (file.isCompressed) reply.setHeader('content-encoding', 'br');
    reply.setHeader('content-length', file.size);
    if (request.method === 'HEAD') return void reply.end();
    await pipeline(createReadStream(file.path), reply).catch(() => reply.destroy()); // The browser may stop reading.
  }

  private async find(name: string, { headers }: IncomingMessage) {
    const acceptsBrotli = /\bbr\b/.test(String(headers['accept-encoding'] ?? ''));
    for (const ending of acceptsBrotli ? ['.br', ''] : ['']) {
      const path = join(this.folder, name + ending);
      const found = await stat(path).catch(() => null);
      if (!found?.isFile()) continue;
      const tag = `"${found.size.toString(36)}-${Math.trunc(found.mtimeMs).toString(36)}"`;
      return { path, size: found.size, isCompressed: ending !== '', tag };
    }
    return null;
  }
}
