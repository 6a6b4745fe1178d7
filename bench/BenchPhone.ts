import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type BrowserContext, chromium, type Page } from '@playwright/test';
import { findChromium } from '../scripts/findChromium.js';

/** A phone for measurements: storage on a real disk, the processor slowed four times. */
export class BenchPhone {
  private constructor(
    private readonly context: BrowserContext,
    private readonly folder: string,
  ) {}

  static async start(url: string): Promise<BenchPhone> {
    const folder = await mkdtemp(join(tmpdir(), 'bench-'));
    const executablePath = findChromium();
    const context = await chromium.launchPersistentContext(folder, {
      ...(executablePath && { executablePath }),
      baseURL: url,
      viewport: { width: 390, height: 844 },
      isMobile: true,
      hasTouch: true,
      locale: 'en-US',
    });
    const phone = new BenchPhone(context, folder);
    await phone.measure('/#empty', (page) => page.locator('nav').waitFor()); // No welcome, no first cards.
    return phone;
  }

  /** Lets every later page run `work` before its own scripts. */
  atStart(work: () => void): Promise<unknown> {
    return this.context.addInitScript(work);
  }

  /** Opens a page in a new tab, measures there and closes it. */
  async measure<T>(path: string, work: (page: Page) => Promise<T>): Promise<T> {
    const page = await this.context.newPage();
    const devTools = await this.context.newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
    try {
      await page.goto(path);
      return await work(page);
    } finally {
      await page.close();
    }
  }

  /** Runs one of the bench's own workers; gives its first message and when it came. */
  runWorker(name: string, option = ''): Promise<{ readonly text: string; readonly millis: number }> {
    return this.measure(`/bench/worker.html?${name}&${option}`, async (page) => {
      const message = await page.waitForFunction(() => Reflect.get(window, 'firstMessage'), null, { timeout: 120_000 });
      return message.jsonValue();
    });
  }

  /** With so many cards, or with a short and a long chat. */
  async fillCards(what: number | 'chats'): Promise<void> {
    const { text } = await this.runWorker('fillCards', String(what));
    if (text !== '"filled"') throw new Error(`The cards could not be made: ${text}`);
  }

  async close(): Promise<void> {
    await this.context.close();
    await rm(this.folder, { recursive: true, force: true });
  }
}
