import type { Locator, Page } from '@playwright/test';
import { showKeyboard } from './showKeyboard';
import { expect, test } from './test';

const keyboardTop = 844 - 336;

test('a shopping list is written with one thumb, and no line hides behind the keyboard', async ({ phone }) => {
  const { page } = phone;
  await showKeyboard(page);
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').tap();
  await page.keyboard.type('Saturday', { delay: 20 });
  await tapBelowRows(page);
  const list = ['Milk', 'Bread', 'Butter', 'Eggs', 'Flour', 'Yeast', 'Salt', 'Rice', 'Beans', 'Apples', 'Pears', 'Tea'];
  for (const [index, text] of list.entries()) {
    if (index > 0) await page.keyboard.press('Enter');
    await expect(page.getByRole('textbox', { name: 'Task' }).last()).toBeFocused();
    await page.keyboard.type(text, { delay: 20 });
    await expectInReach(page.locator(':focus'));
  }
  expect(await textsOf(page)).toEqual(list);

  // The keyboard stays while a todo is ticked.
  await page.getByRole('checkbox', { name: 'Pears' }).tap();
  await expect(page.getByRole('list', { name: 'Completed' })).toContainText('Pears');
  await page.keyboard.type(' (green)');
  await expect(page.getByRole('textbox', { name: 'Task' }).nth(10)).toHaveValue('Tea (green)');

  // Backspace in an empty line takes the line away and goes on in the one before.
  await page.keyboard.press('Enter');
  await page.keyboard.press('Backspace');
  await page.keyboard.type('!');
  await expect(page.getByRole('textbox', { name: 'Task' }).nth(10)).toHaveValue('Tea (green)!');

  await page.goBack(); // Ends writing.
  await expect(page.getByLabel('Title')).toHaveValue('Saturday');
  await page.goBack();
  await expect(page.getByRole('button', { name: 'New note' })).toBeVisible();
  await page.getByText('Saturday').first().tap();
  await expect
    .poll(() => textsOf(page))
    .toEqual([...list.filter((text) => text !== 'Pears' && text !== 'Tea'), 'Tea (green)!', 'Pears']);
});

test('a tab killed at any moment of writing, ticking and undoing loses nothing and doubles nothing', async ({
  phone,
}) => {
  const random = seededRandom(Number(process.env.SEED ?? 7));
  const pick = (count: number) => Math.floor(random() * count);
  let { page } = phone;
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').fill('Endless');
  await tapBelowRows(page);
  await page.keyboard.type('First');
  for (let round = 0; round < 5; round++) {
    for (let step = 0; step < 6; step++) {
      const rows = page.getByRole('textbox', { name: 'Task' });
      const row = rows.nth(pick(await rows.count()));
      const act = pick(5);
      if (act === 0)
        await page
          .getByRole('checkbox')
          .nth(pick(await page.getByRole('checkbox').count()))
          .tap();
      else if (act === 1) await page.keyboard.press('Control+z');
      else if (act === 2) await row.tap();
      else await page.keyboard.press('Enter');
      await page.keyboard.type(` ${round}.${step}`, { delay: pick(60) });
    }
    await phone.letWorkersRun(100);
    const before = await rowsOf(page);
    await phone.killTab();
    page = await phone.openTab();
    await page.getByText('Endless').first().tap();
    await expect.poll(() => rowsOf(page), { message: `round ${round}` }).toEqual(before);
    await page.getByRole('textbox', { name: 'Task' }).last().tap();
  }
});

async function tapBelowRows(page: Page): Promise<void> {
  await page.touchscreen.tap(200, keyboardTop - 60);
}

async function expectInReach(field: Locator): Promise<void> {
  await expect
    .poll(async () => {
      const box = await field.boundingBox();
      return box !== null && box.y >= 52 && box.y + box.height <= keyboardTop;
    })
    .toBe(true);
}

function textsOf(page: Page): Promise<string[]> {
  return page.getByRole('textbox', { name: 'Task' }).evaluateAll((fields) => {
    return fields.map((field) => (field as HTMLTextAreaElement).value);
  });
}

/** Every row that holds something, with its tick. */
async function rowsOf(page: Page): Promise<string[]> {
  const rows = await page.locator('[data-row]').evaluateAll((elements) =>
    elements.map((row) => {
      const isTicked = row.querySelector<HTMLInputElement>('input')?.checked ?? false;
      return `${isTicked ? 'x' : ''} ${row.querySelector('textarea')?.value.trim() ?? ''}`;
    }),
  );
  return rows.filter((row) => row.trim());
}

function seededRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}
