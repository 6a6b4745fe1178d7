import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import {
  type BrowserContext,
  type CDPSession,
  type ConsoleMessage,
  chromium,
  type Locator,
  type Page,
} from '@playwright/test';
import { findChromium } from '../scripts/findChromium.js';

/** So many cards; a short and a long chat; cards that each have a reminder; or a schedule with 2,000 of them. */
export type Contents = number | 'nothing' | 'chats' | 'reminders' | 'schedule';

/** A phone for measurements: storage on a real disk, the processor slowed four times. */
export class BenchPhone {
  private readonly startWork = new Set<() => void>();

  private constructor(
    private readonly context: BrowserContext,
    private readonly folder: string,
  ) {}

  static async start(url: string, contents: Contents): Promise<BenchPhone> {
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
    if (contents === 'nothing') return phone;
    // Browsers store compiled code while a new app is opened for the second and third time, and not later.
    for (let start = 0; start < 2; start += 1) await phone.measure('/#empty', (page) => page.waitForTimeout(5000));
    await phone.fillCards(contents);
    return phone;
  }

  /** Lets every later page run `work` before its own scripts, once however often it is asked for. */
  async atStart(work: () => void): Promise<void> {
    if (this.startWork.has(work)) return;
    this.startWork.add(work);
    await this.context.addInitScript(work);
  }

  /** Opens a page in a new tab, measures there and closes it. */
  measure<T>(path: string, work: (page: Page, devTools: CDPSession) => Promise<T>): Promise<T> {
    return this.inNewTab(async (page, devTools) => {
      await page.goto(path);
      return work(page, devTools);
    });
  }

  /**
   * What a page logs after this word. It tells by itself, because to be asked would slow it down. With `isPulled`, a finger
   * pulls at it again and again until then.
   */
  hear(path: string, word: string, isPulled = false): Promise<string> {
    return this.inNewTab(async (page, devTools) => {
      let isHeard = false;
      const predicate = (message: ConsoleMessage) => message.text().startsWith(`${word} `);
      const message = page.waitForEvent('console', { predicate, timeout: 120_000 }).finally(() => {
        isHeard = true;
      });
      const pull = async () => {
        while (isPulled && !isHeard) await pullUp(devTools);
      };
      await Promise.all([message, page.goto(path), pull()]);
      return (await message).text().slice(word.length + 1);
    });
  }

  private async fillCards(contents: Exclude<Contents, 'nothing'>): Promise<void> {
    const result = await this.hear(`/bench/worker.html?fillCards&${contents}`, 'message');
    if (result !== '"filled"') throw new Error(`The cards could not be made: ${result}`);
  }

  async close(): Promise<void> {
    await this.context.close();
    await rm(this.folder, { recursive: true, force: true });
  }

  private async inNewTab<T>(work: (page: Page, devTools: CDPSession) => Promise<T>): Promise<T> {
    const page = await this.context.newPage();
    const devTools = await this.context.newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
    try {
      return await work(page, devTools);
    } finally {
      await page.close();
    }
  }
}

/** A short way of a finger. */
async function pullUp(devTools: CDPSession): Promise<void> {
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) => {
    return devTools.send('Input.dispatchTouchEvent', { type, touchPoints });
  };
  await touch('touchStart', { x: 200, y: 500 });
  await touch('touchMove', { x: 200, y: 400 });
  await touch('touchEnd');
}

/** The first card as soon as the app itself shows it, and not only how it was left. */
export function newestCard(page: Page): Locator {
  return page.locator('#app:not([aria-busy])').getByText('Long card', { exact: true });
}
