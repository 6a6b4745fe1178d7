import { cp, mkdtemp, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { request as ask, createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Host, startHost } from '../host/startHost';

/** A host of its own behind a network that may be slow, with an app that gets a newer build. */
export class UpdatedHost {
  private constructor(
    private readonly folder: string,
    private readonly network: Server,
    private readonly host: Host,
    private readonly gate: { path: string; files: Promise<void> },
  ) {}

  /** Without an address it has one of its own, on a free port. */
  static async start(port = 0, address?: string): Promise<UpdatedHost> {
    const folder = await mkdtemp(join(tmpdir(), 'builds-'));
    await cp('dist/app', folder, { recursive: true });
    const gate = { path: '', files: Promise.resolve() };
    const network = createServer().listen(port, '127.0.0.1');
    await new Promise((resolve) => network.once('listening', resolve));
    const host = await startHost({ folder, port: 0, publicOrigin: address ?? addressOf(network) });
    network.on('request', async (request, reply) => {
      if (request.url?.startsWith(gate.path)) await gate.files;
      const { method, headers } = request;
      const passedOn = ask(new URL(request.url ?? '', host.url), { method, headers }, (answer) => {
        answer.pipe(reply.writeHead(answer.statusCode ?? 500, answer.headers));
      });
      request.pipe(passedOn);
    });
    return new UpdatedHost(folder, network, host, gate);
  }

  get url(): string {
    return addressOf(this.network);
  }

  /** Scripts, styles and pictures, or others, come no more until the function is called that this gives. */
  holdFiles(path = '/assets/'): () => void {
    let release = () => {};
    this.gate.path = path;
    this.gate.files = new Promise((resolve) => {
      release = resolve;
    });
    return release;
  }

  /** Does to the built app what a change of all its code does. */
  async update(): Promise<void> {
    const assets = join(this.folder, 'assets');
    const names = new Set((await readdir(assets)).filter((name) => /\.(js|css|mjs|wasm)$/.test(name)));
    const paths = ['index.html', 'serviceWorker.js', ...Array.from(names, (name) => `assets/${name}`)];
    for (const path of paths.filter((each) => !each.endsWith('.wasm'))) {
      const text = await readFile(join(this.folder, path), 'utf8');
      const newer = text.replace(/[\w.-]+\.(js|css|mjs|wasm)\b/g, (name) => (names.has(name) ? `newer-${name}` : name));
      await writeFile(join(this.folder, path), newer.replace('"build-', '"build-newer-'));
      await rm(join(this.folder, `${path}.br`), { force: true });
    }
    for (const name of names) await rename(join(assets, name), join(assets, `newer-${name}`));
  }

  async end(): Promise<void> {
    this.network.close().closeAllConnections();
    await this.host.close();
    await rm(this.folder, { recursive: true });
  }
}

function addressOf(server: Server): string {
  return `http://localhost:${(server.address() as AddressInfo).port}`;
}
