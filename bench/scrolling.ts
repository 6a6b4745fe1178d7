/*
 * Takes the longest main thread task while a wall of cards is flicked through, in the app and in a
 * plain page of 1,000 list items. Each side gets its page ready first and then calls the same
 * flick, which alone is watched, so both see the same gestures.
 */
import type { CDPSession, Page } from '@playwright/test';
import { type BenchPhone, newestCard } from './BenchPhone';
import { compare, type Figure } from './Figure';
import { MainThread } from './MainThread';

/** The longest that flicking through all cards keeps the page from anything else, beside plain cards without an app. */
export async function scrolling(phone: BenchPhone): Promise<Figure> {
  const tasks = await compare(
    5,
    () => phone.measure('/#empty', scrollCards),
    () => phone.measure('about:blank', scrollPlainCards),
  );
  return { name: 'longest task while scrolling 1,000 cards', unit: 'ms', ...tasks, bar: '50 ms' };
}

async function scrollCards(page: Page, devTools: CDPSession): Promise<number> {
  const newest = newestCard(page);
  await newest.waitFor();
  const longestTask = await flick(devTools);
  // The card is gone when it has left the document or its top edge is above the screen. One
  // without a box counts as -1 and so as gone, too.
  const isGone = (await newest.count()) === 0 || ((await newest.boundingBox())?.y ?? -1) < 0;
  if (!isGone) throw new Error('Nothing was scrolled.');
  return longestTask;
}

/** The browser itself draws those near the screen, and no others. */
async function scrollPlainCards(page: Page, devTools: CDPSession): Promise<number> {
  const items = '<p>Some words of an item</p>'.repeat(6);
  await page.setContent(`<meta name="viewport" content="width=device-width">
    <style>
      body { display: grid; grid-template-columns: 1fr 1fr }
      li { content-visibility: auto; contain-intrinsic-height: 240px; padding: 16px; list-style: none }
    </style>
    ${Array.from({ length: 1000 }, (_, card) => `<li><h2>Card ${card}</h2>${items}</li>`).join('')}`);
  return flick(devTools);
}

async function flick(devTools: CDPSession): Promise<number> {
  // A negative distance moves on towards the end. Four flicks make 10,000 pixels, and each takes
  // about 0.6 s at 4,000 pixels a second.
  const way = { x: 190, y: 600, yDistance: -2500, speed: 4000 };
  const mainThread = await MainThread.watch(devTools, async () => {
    for (let flicks = 0; flicks < 4; flicks += 1) await devTools.send('Input.synthesizeScrollGesture', way);
  });
  return mainThread.longestTask;
}
