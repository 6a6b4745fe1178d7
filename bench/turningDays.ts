import type { CDPSession, Page } from '@playwright/test';
import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';
import { MainThread } from './MainThread';

/** The slowest frame while a finger draws days, weeks and months along and folds the calendar, beside a bare page. */
export async function turningDays(phone: BenchPhone): Promise<Figure> {
  // It is told once that reminders do not ring here.
  await phone.measure('/', (page) => page.getByRole('button', { name: 'Not now' }).tap());
  const frames = await compare(
    3,
    () => phone.measure('/', turnSchedule),
    () => phone.measure('about:blank', moveBarePage),
  );
  return { name: 'frame while turning days with 2,000 reminders (95 %)', unit: 'ms', ...frames, bar: '16 ms' };
}

async function turnSchedule(page: Page, devTools: CDPSession): Promise<number> {
  const top = await openSchedule(page);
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
  return slowest(frames);
}

/** Gives where its calendar begins. */
async function openSchedule(page: Page): Promise<number> {
  await page.getByRole('button', { name: 'Schedule', exact: true }).tap();
  const calendar = page.locator('.schedule-calendar');
  await calendar.waitFor();
  return (await calendar.boundingBox())?.y ?? 0;
}

/** The least that a page does for a finger: as many days and entries move along, and nothing else happens. */
async function moveBarePage(page: Page, devTools: CDPSession): Promise<number> {
  const days = '<button>12</button>'.repeat(42);
  const entries = '<li>Some words of an item</li>'.repeat(10);
  await page.setContent(`<meta name="viewport" content="width=device-width">
    <style>
      body { margin: 0; height: 100vh; overflow: hidden; touch-action: none }
      div { display: grid; grid-template-columns: repeat(7, 1fr); height: 280px }
    </style>
    <main><div>${days}</div><ul>${entries}</ul></main>`);
  await page.evaluate(() => {
    const moved = document.querySelector('main');
    addEventListener('touchmove', ({ touches: [finger] }) => {
      if (moved && finger) moved.style.translate = `${finger.clientX - 320}px ${finger.clientY - 300}px`;
    });
  });
  const frames: number[] = [];
  for (const way of [
    { x: -240, y: 0 },
    { x: 0, y: 80 },
  ]) {
    await page.waitForTimeout(500);
    frames.push(...(await drag(page, devTools, { x: 320, y: 300 }, way)));
  }
  return slowest(frames);
}

/** Of 100 frames, 95 take less. */
function slowest(frames: readonly number[]): number {
  return frames.toSorted((a, b) => a - b)[Math.floor(frames.length * 0.95)] ?? Number.NaN;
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
