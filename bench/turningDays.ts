import type { CDPSession, Page } from '@playwright/test';
import type { BenchPhone } from './BenchPhone';
import type { Figure } from './Figure';
import { MainThread } from './MainThread';

/** The slowest frame while a finger draws days, weeks and months along and folds the calendar. */
export async function turningDays(phone: BenchPhone): Promise<Figure> {
  const value = await phone.measure('/', async (page, devTools) => {
    await page.getByRole('button', { name: 'Schedule', exact: true }).tap();
    await page.getByRole('button', { name: 'Not now' }).tap(); // It is told that reminders do not ring here, once.
    const calendar = page.locator('.schedule-calendar');
    await calendar.waitFor();
    const top = (await calendar.boundingBox())?.y ?? 0;
    const before = await page.locator('.schedule').getByRole('heading', { level: 1 }).textContent();
    const frames: number[] = [];
    for (const [y, toX, toY] of [
      [top + 100, -240, 0], // The next month,
      [700, -240, 0], // what was done on the day,
      [top + 100, 0, -80], // the week,
      [top + 50, -240, 0], // the next one,
      [top + 50, 0, 80], // and the month again.
    ] as const) {
      await page.waitForTimeout(1000); // What lies beside it is drawn by then, as before any finger.
      frames.push(...(await drag(page, devTools, { x: 320, y }, { x: toX, y: toY })));
    }
    if ((await page.locator('.schedule').getByRole('heading', { level: 1 }).textContent()) === before)
      throw new Error('Nothing was turned.');
    return frames.sort((a, b) => a - b)[Math.floor(frames.length * 0.95)] ?? Number.NaN;
  });
  return { name: 'frame while turning days with 2,000 reminders (95 %)', unit: 'ms', value, bar: '16 ms' };
}

interface Point {
  readonly x: number;
  readonly y: number;
}

/** What each frame took while the finger moved. */
async function drag(page: Page, devTools: CDPSession, from: Point, way: Point): Promise<readonly number[]> {
  const steps = 15;
  const send = (type: 'touchStart' | 'touchMove', step: number) => {
    const point = { x: from.x + (way.x * step) / steps, y: from.y + (way.y * step) / steps };
    return devTools.send('Input.dispatchTouchEvent', { type, touchPoints: [point] });
  };
  const mainThread = await MainThread.watch(devTools, async () => {
    await send('touchStart', 0);
    for (let step = 1; step <= steps; step += 1) {
      await send('touchMove', step);
      await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(resolve)));
    }
  });
  await devTools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  return mainThread.untilFrame('touchmove').filter(Number.isFinite);
}
