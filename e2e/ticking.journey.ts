import type { Locator, Page } from '@playwright/test';
import { expect, test } from './test';
import { list, textsOf } from './todoLists';
import { writeTodos } from './writeTodos';

async function openPackingList(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'More', exact: true }).tap();
  await page.getByRole('menuitem', { name: 'Templates' }).tap();
  await page.getByRole('button', { name: 'Travel packing list' }).tap();
  await expect(page.getByRole('checkbox', { name: 'Umbrella / sunscreen' })).toBeVisible();
}

/** Where the thumb goes before anything has moved. */
async function centresOf(controls: Locator, indexes: readonly number[]): Promise<{ x: number; y: number }[]> {
  await controls.first().tap({ trial: true }); // Once the page stands still; until then it takes no taps.
  const boxes = await Promise.all(indexes.map((index) => controls.nth(index).boundingBox()));
  return boxes.map((box) => ({ x: (box?.x ?? 0) + (box?.width ?? 0) / 2, y: (box?.y ?? 0) + (box?.height ?? 0) / 2 }));
}

/** Taps at the pace of a thumb: the page's time stands still while a busy machine works on a tap. */
async function tapInSeries(page: Page, places: readonly { x: number; y: number }[]): Promise<void> {
  await page.clock.install();
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 100);
  for (const { x, y } of places) {
    await page.touchscreen.tap(x, y);
    await page.clock.runFor(500);
  }
  await page.clock.resume();
}

test('a packing list is ticked with one thumb, folded away and opened again', async ({ phone }) => {
  const { page } = phone;
  await openPackingList(page);
  const open = list(page, 'Todos');
  const names = await textsOf(open);
  await tapInSeries(page, await centresOf(open.getByRole('checkbox'), [1, 2, 3, 4]));
  await expect.poll(() => textsOf(open)).toEqual(names.toSpliced(1, 4));
  await expect.poll(() => textsOf(list(page, 'Completed'))).toEqual(names.slice(1, 5).toReversed());

  // What is opened again by mistake waits in its place, too.
  await tapInSeries(page, await centresOf(list(page, 'Completed').getByRole('checkbox'), [0, 1]));
  await expect.poll(() => textsOf(list(page, 'Completed'))).toEqual([names[2], names[1]]);

  const count = names.length;
  for (const name of await textsOf(open)) await open.getByRole('checkbox', { name, exact: true }).tap();
  await expect(page.getByText('All done')).toBeVisible();
  await expect(list(page, 'Completed').getByRole('checkbox')).toHaveCount(count);
  await page.getByRole('button', { name: 'Completed', expanded: true }).tap();
  await expect(list(page, 'Completed')).toHaveCount(0);
  await page.reload();
  await page.getByText('Travel packing list').first().tap();
  await page.getByRole('button', { name: 'Completed', expanded: false }).tap();
  await expect(list(page, 'Completed').getByRole('checkbox')).toHaveCount(count);
});

test('a chat that hides completed todos lets them leave together after a quick series of ticks', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await page.getByRole('button', { name: 'Conversation settings' }).tap();
  await page.getByText('Hide completed todos').tap();
  await page.goBack();
  await page.getByRole('button', { name: 'Switch to Task' }).tap();
  for (const text of ['One', 'Two', 'Three', 'Four', 'Five', 'Six']) {
    await page.getByRole('textbox').last().fill(text);
    await page.getByRole('button', { name: 'Send' }).tap();
  }
  const messages = list(page, 'Chat').getByRole('paragraph');
  await expect(messages).toHaveCount(6);
  await tapInSeries(page, await centresOf(list(page, 'Chat').getByRole('checkbox'), [1, 2, 3]));
  await expect(messages).toHaveText(['One', 'Five', 'Six']);
});

test('completed todos can be deleted, one or all, and come back with Undo', async ({ phone }) => {
  const { page } = phone;
  await writeTodos(page, ['Bread', 'Milk']);
  await page.getByRole('checkbox', { name: 'Bread' }).tap();
  const completed = list(page, 'Completed');
  await completed.getByRole('button', { name: /Bread/ }).tap();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).tap();
  await page.getByRole('alertdialog', { name: 'Delete todo?' }).getByRole('button', { name: 'Delete' }).tap();
  await expect(completed).toHaveCount(0);
  await page.getByRole('button', { name: 'Undo' }).tap();
  await expect(completed.getByRole('checkbox', { name: 'Bread' })).toBeChecked();

  await page.getByRole('checkbox', { name: 'Milk' }).tap();
  await expect(completed.getByRole('checkbox')).toHaveCount(2);
  await page.getByRole('button', { name: 'Delete completed todos' }).tap();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap();
  await expect(completed).toHaveCount(0);
  await page.getByRole('button', { name: 'Undo' }).tap();
  await expect(completed.getByRole('checkbox')).toHaveCount(2);
});
