import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { connect } from 'node:tls';
import { findFreePort } from './findFreePort';

/** The HTTPS server that the README puts in front of Corvelin, with a login for anna and a certificate of its own. */
export class HttpsServer {
  static readonly isInstalled = spawnSync('caddy', ['version']).status === 0;
  static readonly address = 'https://notes.example.org';
  static readonly login = { username: 'anna', password: 'hunter-2' };

  private constructor(
    private readonly folder: string,
    private running: ChildProcess,
    private readonly port: number,
    /** Where Corvelin has to be. */
    readonly hostPort: number,
    /** What a browser has to be started with to find this server and trust it. */
    readonly browserSettings: readonly string[],
  ) {}

  /** `hidesApp`: the login is in front of everything, as the README had it before. */
  static async start({ hidesApp = false } = {}): Promise<HttpsServer> {
    const folder = await mkdtemp(join(tmpdir(), 'https-'));
    const [port, hostPort] = [await findFreePort(), await findFreePort()];
    const options = `{
      admin off
      auto_https disable_redirects
      https_port ${port}
      local_certs
      skip_install_trust
    }`;
    const settings = await readmeSettings(hostPort);
    const wanted = hidesApp ? settings.replace(' /relay {', ' {') : settings;
    await writeFile(join(folder, 'Caddyfile'), `${options}\n${wanted}`);
    const running = run(folder);
    const key = await readPublicKey(port);
    return new HttpsServer(folder, running, port, hostPort, [
      `--host-resolver-rules=MAP notes.example.org:443 127.0.0.1:${port}`,
      `--ignore-certificate-errors-spki-list=${createHash('sha256').update(key).digest('base64')}`,
    ]);
  }

  async changePassword(password: string): Promise<void> {
    const file = join(this.folder, 'Caddyfile');
    const settings = await readFile(file, 'utf8');
    const hash = hashOf(password);
    await writeFile(
      file,
      settings.replace(/(?<=anna )\S+/, () => hash),
    );
    await this.stop();
    this.running = run(this.folder);
    await readPublicKey(this.port);
  }

  async end(): Promise<void> {
    await this.stop();
    await rm(this.folder, { recursive: true, force: true });
  }

  private async stop(): Promise<void> {
    const isOver = once(this.running, 'exit');
    this.running.kill();
    await isOver;
  }
}

function run(folder: string): ChildProcess {
  const env = { ...process.env, HOME: folder, XDG_DATA_HOME: folder, XDG_CONFIG_HOME: folder };
  return spawn('caddy', ['run', '--config', join(folder, 'Caddyfile')], { env, stdio: 'ignore' });
}

function hashOf(password: string): string {
  return spawnSync('caddy', ['hash-password', '--plaintext', password], { encoding: 'utf8' }).stdout.trim();
}

/** Waits for the server, which first makes its certificate. */
async function readPublicKey(port: number): Promise<Buffer> {
  const socket = connect({ port, servername: 'notes.example.org', rejectUnauthorized: false });
  try {
    await once(socket, 'secureConnect');
    return socket.getPeerX509Certificate()?.publicKey.export({ type: 'spki', format: 'der' }) ?? Buffer.of();
  } catch {
    await new Promise((resolve) => setTimeout(resolve, 50));
    return readPublicKey(port);
  } finally {
    socket.destroy();
  }
}

async function readmeSettings(hostPort: number): Promise<string> {
  const [settings = ''] = /^ {4}notes\.example\.org \{$.*?^ {4}\}$/ms.exec(await readFile('README.md', 'utf8')) ?? [];
  const { username, password } = HttpsServer.login;
  return settings.replace(/\S+ PUT-HERE\S+/, () => `${username} ${hashOf(password)}`).replace(':4820', `:${hostPort}`);
}
