import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { expect, type Page } from '@playwright/test';
import { test } from './galleryTest';

const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');

/** What an automatic check finds wrong in what is shown, each with its place. */
async function findings(page: Page): Promise<string[]> {
  await page.evaluate(axe);
  return page.evaluate(async () => {
    const check = Reflect.get(globalThis, 'axe') as typeof import('axe-core');
    const { violations } = await check.run(document, { resultTypes: ['violations'] });
    const serious = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical');
    return serious.flatMap(({ id, nodes }) => nodes.map((node) => `${id}: ${node.html.slice(0, 160)}`));
  });
}

const looks = ['theme=light', 'theme=dark&palette=rose_pink', 'theme=light&palette=mint&locale=ar&text=24'];

for (const look of looks) {
  test(`every control can be read, named and used: ${look}`, async ({ openGallery }) => {
    const page = await openGallery(look);
    expect(await findings(page)).toEqual([]);
    const overflow = await page.locator('.gallery').evaluate((gallery) => gallery.scrollWidth - gallery.clientWidth);
    expect(overflow, 'what does not fit beside each other').toBe(0);
  });
}

test('a finger hits every control that is at least as large as its tip', async ({ openGallery }) => {
  const page = await openGallery('theme=light');
  const missed = await page.evaluate(() => {
    const reach = 21; // Half of 44 px, less what is rounded.
    const isHit = (control: Element, x: number, y: number) => {
      const hit = document.elementFromPoint(x, y);
      return control.contains(hit) || hit?.closest('label')?.contains(control);
    };
    const controls = [...document.querySelectorAll('button:enabled, input:enabled')].filter((control) => {
      control.scrollIntoView({ block: 'center', inline: 'center' });
      const { x, y, width, height } = control.getBoundingClientRect();
      const [middle, centre] = [x + width / 2, y + height / 2];
      if (control.closest('.wheel') || !isHit(control, middle, centre)) return false; // A wheel is turned anywhere.
      return !isHit(control, middle, centre - reach) || !isHit(control, middle, centre + reach);
    });
    return controls.map((control) => control.outerHTML.slice(0, 160));
  });
  expect(missed).toEqual([]);
});

test('the names of icons are whole, however large the letters', async ({ openGallery }) => {
  const page = await openGallery('section=pickers&text=32');
  await page.getByRole('button', { name: 'Icon', exact: true }).tap();
  const names = page.getByRole('radio').locator('span');
  await expect(names.first()).toBeVisible();
  const heights = await names.evaluateAll((all) => all.map((name) => name.scrollHeight / name.clientHeight));
  expect(Math.max(...heights)).toBeLessThan(1.2); // The letters of some fonts are a little taller than their line.
});

test('open sheets, dialogs and menus can be read, named and used', async ({ openGallery }) => {
  const page = await openGallery('section=overlays&theme=dark');
  for (const name of ['Short sheet', 'Confirm', 'Text', 'Choices', 'More']) {
    await page.getByRole('button', { name, exact: true }).tap();
    await expect(page.locator('[aria-modal=true]')).toHaveCount(1);
    await page.evaluate(() => Promise.all(document.getAnimations().map((animation) => animation.finished)));
    expect(await findings(page), name).toEqual([]);
    if (name === 'More') {
      await page.keyboard.press('ArrowDown');
      await expect(page.getByRole('menuitem').first()).toBeFocused();
    }
    await page.keyboard.press('Escape');
    await expect(page.getByRole('button', { name, exact: true })).toBeFocused();
    await expect(page.locator(':focus-visible')).toHaveCount(0); // A finger needs no mark there.
  }
});

test('the reminder sheet can be read, named and used, also with large letters', async ({ openGallery }) => {
  for (const look of ['theme=light', 'theme=dark&palette=rose_pink', 'theme=light&locale=ar&text=32']) {
    const page = await openGallery(`section=reminders&${look}`);
    await page.getByRole('button', { name: 'Repeating' }).tap();
    await expect(page.getByRole('slider')).toHaveCount(3);
    await page.evaluate(() => Promise.all(document.getAnimations().map((animation) => animation.finished)));
    expect(await findings(page), look).toEqual([]);
    await page.getByRole('button', { name: /^(Connect|ربط)$/ }).tap();
    await expect(page.getByRole('textbox')).toHaveCount(3);
    await page.evaluate(() => Promise.all(document.getAnimations().map((animation) => animation.finished)));
    expect(await findings(page), `${look}, connecting a calendar`).toEqual([]);
  }
});
