import { type ChildProcess, type StdioOptions, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { findFreePort } from '../findFreePort';

const window = fileURLToPath(new URL('phoneWindow.py', import.meta.url));
const neededParts = `command -v Xvfb && command -v WebKitWebDriver && /usr/bin/python3 -c '
import gi
gi.require_version("WebKit2", "4.1")'`;

/** Layers without a graphics card, and faster code for SQLite, cost more than they save within a journey. */
const savingTime = { WEBKIT_DISABLE_COMPOSITING_MODE: '1', JSC_useBBQJIT: '0', JSC_useOMGJIT: '0' };

/** One window of WebKit, the engine of every iPhone, on a screen of its own. */
export class WebKitBrowser {
  static readonly isInstalled = spawnSync('sh', ['-c', neededParts]).status === 0;
  /** What went wrong in its pages. */
  readonly complaints: string[] = [];
  private session = '';
  /** WebKit complains of the requests that end with a page as if they had been refused. */
  private isLeavingPage = false;

  private constructor(
    private readonly screen: ChildProcess,
    private readonly driver: ChildProcess,
    private readonly address: string,
  ) {
    driver.stderr?.setEncoding('utf8').on('data', (said: string) => {
      const complaints = said.match(/^.*CONSOLE JS ERROR (?!ResizeObserver loop).*$/gm) ?? [];
      const isCutOff = (text: string) => this.isLeavingPage && text.endsWith('due to access control checks.');
      this.complaints.push(...complaints.filter((text) => !isCutOff(text)));
    });
  }

  /** Keeps its data in the folder, for the next one that is started there. */
  static async start(folder: string, language: string): Promise<WebKitBrowser> {
    await mkdir(join(folder, 'run'), { recursive: true, mode: 0o700 });
    const screenWords = ['-displayfd', '3', '-screen', '0', '390x844x24', '-nolisten', 'tcp'];
    const screen = launch('Xvfb', screenWords, {}, ['ignore', 'ignore', 'ignore', 'pipe']);
    const [display] = await once(screen.stdio[3] as NodeJS.ReadableStream, 'data');
    const paths = { DISPLAY: `:${String(display).trim()}`, XDG_RUNTIME_DIR: join(folder, 'run') };
    const settings = { ...paths, ...savingTime, NO_AT_BRIDGE: '1' };
    const port = await findFreePort();
    const driver = launch('WebKitWebDriver', [`--port=${port}`], settings, ['ignore', 'ignore', 'pipe']);
    const browser = new WebKitBrowser(screen, driver, `http://127.0.0.1:${port}`);
    await browser.open(folder, language);
    return browser;
  }

  /** A command of the WebDriver protocol. */
  async call<Result = unknown>(method: 'GET' | 'POST', path: string, body?: object): Promise<Result> {
    return this.send(method, `/session/${this.session}${path}`, body);
  }

  async reload(): Promise<void> {
    this.isLeavingPage = true;
    await this.call('POST', '/refresh', {});
    this.isLeavingPage = false;
  }

  async end(): Promise<void> {
    this.isLeavingPage = true;
    await this.send('DELETE', `/session/${this.session}`).catch(() => {}); // Stores what it has in mind.
    this.driver.kill();
    this.screen.kill();
  }

  private async open(folder: string, language: string): Promise<void> {
    while (!(await fetch(`${this.address}/status`).catch(() => null))) await wait(20);
    const options = { binary: window, args: [folder, language] };
    const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': options } };
    const { sessionId } = await this.send<{ sessionId: string }>('POST', '/session', { capabilities });
    this.session = sessionId;
  }

  private async send<Result>(method: string, path: string, body?: object): Promise<Result> {
    const reply = await fetch(this.address + path, { method, ...(body && { body: JSON.stringify(body) }) });
    const { value } = await reply.json();
    if (value?.error) throw new Error(`${value.error}: ${value.message}`);
    return value;
  }
}

/** Ends with the test run, however that ends. */
function launch(program: string, words: string[], settings: NodeJS.ProcessEnv, stdio: StdioOptions): ChildProcess {
  const env = { ...process.env, ...settings };
  return spawn('setpriv', ['--pdeathsig', 'TERM', program, ...words], { env, stdio });
}
