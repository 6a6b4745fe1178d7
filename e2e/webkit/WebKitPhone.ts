import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect } from '@playwright/test';
import type { Host } from '../../host/startHost';
import { findOnScreen, type Place } from './findOnScreen';
import { serveToWebKit } from './serveToWebKit';
import { WebKitBrowser } from './WebKitBrowser';

/** A phone with WebKit, the engine of every iPhone, and the app open on it. Its finger is a mouse. */
export class WebKitPhone {
  private constructor(
    private readonly folder: string,
    private readonly host: Host,
    private readonly browser: WebKitBrowser,
  ) {}

  static async start(isOld: boolean, locale: string): Promise<WebKitPhone> {
    const folder = await mkdtemp(join(tmpdir(), 'webkit-'));
    await mkdir(join(folder, 'downloads'));
    const host = await serveToWebKit(join(folder, 'app'), isOld);
    const phone = new WebKitPhone(folder, host, await WebKitBrowser.start(folder, locale));
    await phone.browser.call('POST', '/url', { url: host.url });
    return phone;
  }

  /** What went wrong in the app. */
  get complaints(): readonly string[] {
    return this.browser.complaints;
  }

  /** Taps the button, field or row of this name, once a finger would reach it. */
  async tap(name: string | RegExp, { within = 'body' } = {}): Promise<void> {
    const place = await this.find(`${within} :is(a, button, input, textarea)`, patternOf(name, true));
    const down = [
      { type: 'pointerMove', ...place },
      { type: 'pointerDown', button: 0 },
    ];
    const actions = [...down, { type: 'pause', duration: 50 }, { type: 'pointerUp', button: 0 }];
    await this.act({ type: 'pointer', id: 'finger', parameters: { pointerType: 'mouse' }, actions });
  }

  /** Taps what asks for a file, and chooses this one. Test tools cannot reach the browser's own window for that. */
  async choose(name: string | RegExp, file: string): Promise<void> {
    await this.run(() => {
      HTMLInputElement.prototype.click = function () {
        Reflect.deleteProperty(HTMLInputElement.prototype, 'click');
        document.body.append(this);
        this.dataset.isAsked = 'true';
      };
    });
    await this.tap(name);
    const field = await this.browser.call<object>('POST', '/element', {
      using: 'css selector',
      value: '[data-is-asked]',
    });
    await this.browser.call('POST', `/element/${Object.values(field)}/value`, { text: resolve(file) });
    await this.run(() => document.querySelector('[data-is-asked]')?.remove());
  }

  /** Where the file lies that the app has saved. */
  async savedFile(): Promise<string> {
    const folder = join(this.folder, 'downloads');
    const read = async () => (await readdir(folder)).find((name) => !name.endsWith('.wkdownload')); // Half saved.
    await expect.poll(read).toBeDefined();
    return join(folder, (await read()) ?? '');
  }

  /** Key by key, into the field that has the focus. */
  async write(text: string): Promise<void> {
    const keys = [...text.replaceAll('\n', '\uE007')];
    const actions = keys.flatMap((value) => [
      { type: 'keyDown', value },
      { type: 'keyUp', value },
    ]);
    await this.act({ type: 'key', id: 'keyboard', actions });
  }

  async reload(): Promise<void> {
    await this.browser.reload();
  }

  async goBack(): Promise<void> {
    await this.browser.call('POST', '/back', {});
  }

  /** Runs in the page, which gives back what it returns. */
  run<Values extends unknown[], Result>(
    work: (...values: Values) => Result | Promise<Result>,
    ...args: Values
  ): Promise<Result> {
    return this.browser.call('POST', '/execute/sync', { script: `return (${work})(...arguments)`, args });
  }

  /** Waits until this can be read on the screen. */
  async sees(text: string | RegExp): Promise<void> {
    await this.find('body', patternOf(text));
  }

  async takePicture(path: string): Promise<void> {
    await writeFile(path, await this.browser.call<string>('GET', '/screenshot'), 'base64');
  }

  async end(): Promise<void> {
    await this.browser.end();
    await this.host.close();
    await rm(this.folder, { recursive: true, force: true, maxRetries: 5 });
  }

  private async find(selector: string, pattern: string): Promise<Place> {
    let place: Place | null = null;
    const isStill = async () => {
      const before = place;
      place = await this.run(findOnScreen, selector, pattern).catch(() => null); // A page may just be loading.
      return place !== null && place.x === before?.x && place.y === before.y;
    };
    await expect.poll(isStill, { message: `"${pattern}" is on the screen`, intervals: [50] }).toBe(true);
    return place ?? { x: 0, y: 0 };
  }

  private act(source: object): Promise<unknown> {
    return this.browser.call('POST', '/actions', { actions: [source] });
  }
}

function patternOf(text: string | RegExp, isWhole = false): string {
  if (text instanceof RegExp) return text.source;
  const pattern = text.replace(/[.?+()]/g, '\\$&');
  return isWhole ? `^${pattern}$` : pattern;
}
