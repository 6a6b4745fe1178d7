import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findFreePort } from './findFreePort';

/** A real calendar server on this machine, with an account for anna. */
export class CalendarServer {
  static readonly isInstalled = spawnSync('radicale', ['--version']).status === 0;
  readonly password = 'hunter-2';
  private running: ChildProcess | null = null;

  private constructor(
    private readonly folder: string,
    private readonly port: number,
  ) {}

  static async start(): Promise<CalendarServer> {
    const folder = await mkdtemp(join(tmpdir(), 'calendar-'));
    const server = new CalendarServer(folder, await findFreePort());
    await writeFile(join(folder, 'users'), `anna:${server.password}\n`);
    await server.resume();
    return server;
  }

  get address(): string {
    return `http://127.0.0.1:${this.port}`;
  }

  async resume(): Promise<void> {
    const settings = {
      'server-hosts': `127.0.0.1:${this.port}`,
      'auth-type': 'htpasswd',
      'auth-htpasswd-filename': join(this.folder, 'users'),
      'auth-htpasswd-encryption': 'plain',
      'auth-delay': '0',
      'storage-filesystem-folder': join(this.folder, 'files'),
    };
    const options = Object.entries(settings).flatMap(([name, value]) => [`--${name}`, value]);
    this.running = spawn('radicale', options, { stdio: 'ignore' });
    while (!(await fetch(this.address).catch(() => null))) await new Promise((resolve) => setTimeout(resolve, 50));
  }

  async makeCalendar(name: string): Promise<void> {
    const authorization = `Basic ${btoa(`anna:${this.password}`)}`;
    const body = `<c:mkcalendar xmlns:c="urn:ietf:params:xml:ns:caldav" xmlns="DAV:">
      <set><prop><displayname>${name}</displayname></prop></set></c:mkcalendar>`;
    await fetch(`${this.address}/anna/${name}/`, { method: 'MKCALENDAR', headers: { authorization }, body });
  }

  async interrupt(): Promise<void> {
    if (!this.running) return;
    const isOver = once(this.running, 'exit');
    this.running.kill();
    await isOver;
    this.running = null;
  }

  async end(): Promise<void> {
    await this.interrupt();
    await rm(this.folder, { recursive: true, force: true });
  }

  /** The texts of all events. */
  async events(): Promise<readonly string[]> {
    const files = await readdir(join(this.folder, 'files'), { recursive: true }).catch(() => []);
    const events = files.filter((file) => file.endsWith('.ics') && !file.includes('.Radicale'));
    return Promise.all(events.map((file) => readFile(join(this.folder, 'files', file), 'utf8')));
  }
}
