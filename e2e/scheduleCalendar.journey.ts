import type { Page } from '@playwright/test';
import { Finger } from './Finger';
import { expect, test } from './test';

test.use({ time: '2026-03-26T08:00+01:00' }); // The Thursday before clocks go forward.

const title = (page: Page) => page.locator('.schedule').getByRole('heading', { level: 1 });
/** What the user has before them; the days beside it are out of reach. */
const shownDay = (page: Page) => page.locator('.sliding-page:not([inert]) .schedule-day').getByRole('heading').first();
const selectedDay = (page: Page) =>
  page.locator('.sliding-page:not([inert])').getByRole('button', { pressed: true }).and(page.locator(':visible'));

test('a finger goes from day to day and from month to month, and folds the month into a week', async ({ phone }) => {
  const { page } = phone;
  const finger = await Finger.on(page);
  const swipe = async (place: ReturnType<Page['locator']>, x: number, y: number) => {
    await finger.press(place);
    await finger.move(x, y);
    await finger.lift();
  };
  await page.getByRole('button', { name: 'Schedule', exact: true }).tap();
  const month = page.locator('.schedule-calendar-month');
  const day = page.locator('.schedule-days');
  const tab = (name: string) => page.getByRole('tab', { name });
  const fold = page.getByRole('button', { name: 'Whole month' });
  await expect(shownDay(page)).toHaveText('Today');

  // Back through what was done yesterday.
  await swipe(day, 250, 0);
  await expect(shownDay(page)).toHaveText('Mar 25 Wed');
  await expect(tab('Completed')).toHaveAttribute('aria-selected', 'true');
  await swipe(day, 250, 0);
  await expect(tab('Reminders')).toHaveAttribute('aria-selected', 'true');
  await expect(shownDay(page)).toHaveText('Mar 25 Wed');
  await page.getByRole('button', { name: 'Today', exact: true }).tap();
  await expect(shownDay(page)).toHaveText('Today');

  await swipe(month, -250, 0);
  await expect(title(page)).toHaveText('Apr 2026');
  await expect(shownDay(page)).toHaveText('Apr 26 Sun');
  await swipe(month, 250, 0);
  await expect(title(page)).toHaveText('Mar 2026');
  await month.locator('.sliding-page:not([inert])').getByRole('button', { name: 'Tue Mar 3, 2026' }).tap();
  await expect(shownDay(page)).toHaveText('Mar 3 Tue');
  await page.getByRole('button', { name: 'Today', exact: true }).tap();

  // Up folds it, once however far the finger goes; the next pull down opens it.
  await swipe(day, 0, -200);
  await expect(fold).toHaveAttribute('aria-expanded', 'false');
  await swipe(page.locator('.schedule-calendar-week'), -250, 0);
  await expect(shownDay(page)).toHaveText('Apr 2 Thu'); // The week between has an hour less.
  await swipe(day, 0, 60);
  await expect(fold).toHaveAttribute('aria-expanded', 'true');
  await expect(title(page)).toHaveText('Apr 2026');
});

test('a day follows the finger also when what it touched is taken away, as by another phone', async ({ phone }) => {
  const { page } = phone;
  const finger = await Finger.on(page);
  await page.getByRole('button', { name: 'Schedule', exact: true }).tap();
  await expect(shownDay(page)).toHaveText('Today');
  const touched = page.locator('.sliding-page:not([inert]) .schedule-day .empty-state');
  await finger.press(touched);
  await finger.move(100, 0);
  await touched.evaluate((element) => element.remove());
  await finger.move(150, 0);
  await finger.lift();
  await expect(shownDay(page)).toHaveText('Mar 25 Wed');
});

test('every day can be reached by keyboard, and any month by its name', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'Schedule', exact: true }).tap();
  await expect(selectedDay(page)).toHaveAccessibleName('Thu Mar 26, 2026');
  await selectedDay(page).focus();
  for (const [key, day] of [
    ['ArrowRight', 'Fri Mar 27, 2026'],
    ['ArrowDown', 'Fri Apr 3, 2026'],
    ['PageUp', 'Tue Mar 3, 2026'],
    ['ArrowLeft', 'Mon Mar 2, 2026'],
  ] as const) {
    await page.keyboard.press(key);
    await expect(page.locator(':focus')).toHaveAccessibleName(day);
    await expect(selectedDay(page)).toHaveAccessibleName(day);
  }
  await page.getByRole('button', { name: 'Mar 2026' }).tap();
  const year = page.getByRole('slider', { name: 'Year' });
  const told = await year.evaluateHandle((slider) => {
    const years: (string | null)[] = [];
    const note = () => years.push(slider.getAttribute('aria-valuetext'));
    new MutationObserver(note).observe(slider, { attributeFilter: ['aria-valuetext'] });
    return years;
  });
  await year.press('ArrowRight');
  const isInMiddle = () => {
    const chosen = document.querySelector('.year-wheel-year[data-selected]')?.getBoundingClientRect();
    const wheel = document.querySelector('.year-wheel')?.getBoundingClientRect();
    return chosen && wheel && Math.abs(chosen.x + chosen.width / 2 - wheel.x - wheel.width / 2) < 1;
  };
  await expect.poll(() => page.evaluate(isInMiddle), 'the wheel has glided there').toBe(true);
  expect(await told.jsonValue()).toEqual(['2027']);
  await page.getByRole('button', { name: 'Feb 2027' }).tap();
  await expect(title(page)).toHaveText('Feb 2027');
  await expect(shownDay(page)).toHaveText('Feb 2 Tue');
  await page.locator('.schedule-bar').getByRole('button', { name: 'Today' }).press('Enter');
  await expect(page.locator(':focus')).toHaveAccessibleName('Thu Mar 26, 2026');
});

test.describe('from right to left', () => {
  test.use({ locale: 'ar' });

  test('the next month comes from the left', async ({ phone }) => {
    const { page } = phone;
    const finger = await Finger.on(page);
    await page.getByRole('button', { name: 'الجدول', exact: true }).tap();
    await expect(title(page)).toHaveText('مارس 2026');
    await finger.press(page.locator('.schedule-calendar-month'));
    await finger.move(250, 0);
    await finger.lift();
    await expect(title(page)).toHaveText('أبريل 2026');
    await selectedDay(page).press('ArrowLeft');
    await expect(selectedDay(page)).toHaveText('27');
  });
});
