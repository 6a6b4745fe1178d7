import type { Locator } from '@playwright/test';
import { AndroidKeyboard } from './AndroidKeyboard';
import { expect, test } from './test';
import { list, textsOf } from './todoLists';

test('a shopping list is written word by word, taken back step by step, and found', async ({ phone: { page } }) => {
  const keyboard = await AndroidKeyboard.on(page);
  const todos = list(page, 'Todos');
  const focused = page.getByRole('textbox', { name: 'Task' }).last();
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').tap();
  await keyboard.type('Shopping\n');
  await expect(focused).toBeFocused();
  await keyboard.type('oat milk\n');
  await expect(focused).toHaveValue('');
  await keyboard.type('bread\nbuter');
  await keyboard.finish('butter\n');
  await expect.poll(() => textsOf(todos)).toEqual(['oat milk', 'bread', 'butter', '']);
  await expect(page.getByLabel('Title')).toHaveValue('Shopping');

  await keyboard.erase();
  await expect.poll(() => textsOf(todos)).toEqual(['oat milk', 'bread', 'butter']);
  await keyboard.type('!');
  await expect(focused).toHaveValue('butter!');
  const undo = page.getByRole('button', { name: 'Undo' });
  await undo.tap();
  await expect(focused).toHaveValue('butter');
  await undo.tap();
  await expect.poll(() => textsOf(todos)).toEqual(['oat milk', 'bread', 'butter', '']);
  await undo.tap();
  await expect.poll(() => textsOf(todos)).toEqual(['oat milk', 'bread', 'butter']);

  await page.goBack(); // Ends writing.
  await page.goBack();
  await expect(page.getByRole('button', { name: 'New note' })).toBeVisible();
  await page.getByRole('button', { name: 'More', exact: true }).first().tap(); // The note may still be leaving.
  await page.getByRole('menuitem', { name: 'Search' }).tap();
  await expect(page.getByRole('searchbox')).toBeFocused();
  await keyboard.type('butter\n');
  await expect(page.getByRole('searchbox')).not.toBeFocused(); // The keyboard makes room for what was found.
  await expect(page.getByRole('searchbox')).toHaveValue('butter');
  await expect(page.getByText('Shopping')).toBeVisible();
});

test('the end of a long text that the keyboard pastes is in sight', async ({ phone: { page } }) => {
  const keyboard = await AndroidKeyboard.on(page);
  await page.getByRole('button', { name: 'New note' }).tap();
  const field = page.getByRole('textbox', { name: 'Task' });
  await expect(field).toBeFocused();
  await keyboard.finish('We walked along the river until the old mill. '.repeat(50));
  await expect.poll(async () => (await field.boundingBox())?.height ?? 0).toBeGreaterThan(1000);
  const endOf = (input: HTMLElement | SVGElement) => input.getBoundingClientRect().bottom - innerHeight;
  await expect.poll(() => field.evaluate(endOf)).toBeLessThan(0);
});

test('a chat gets its name by "Done", and its messages down to the last word', async ({ phone: { page } }) => {
  const keyboard = await AndroidKeyboard.on(page);
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await page.getByRole('button', { name: 'Edit: Untitled chat' }).tap();
  await keyboard.type('Trip to Porto\n');
  await expect(page.getByRole('button', { name: 'Edit: Trip to Porto' })).toBeVisible();

  const composer = page.getByRole('textbox', { name: 'Type your idea...' });
  await composer.tap();
  await keyboard.type('Where do we meet');
  await keyboard.finish('meet\n');
  await keyboard.type('and when');
  await page.getByRole('button', { name: 'Send' }).tap();
  await expect(composer).toHaveValue('');
  await keyboard.type('Bring water');
  await page.getByRole('button', { name: 'Send' }).tap();
  await expect(page.getByRole('paragraph').getByText('Where do we meet\nand when')).toBeVisible();
  await expect(page.getByRole('paragraph').getByText('Bring water', { exact: true })).toBeVisible();
  await expect(composer).toHaveValue('');
});

test("a group's name ends with Done, not with the Enter that chooses a Japanese word", async ({ phone: { page } }) => {
  const keyboard = await AndroidKeyboard.on(page);
  await page.getByRole('button', { name: 'New note' }).tap();
  await expect(page.getByRole('button', { name: 'New note' })).toBeHidden(); // The page below has a menu, too.
  await page.getByRole('button', { name: 'More', exact: true }).tap();
  await page.getByRole('menuitem', { name: 'Manage groups' }).tap();
  await page.getByRole('button', { name: 'Add group' }).tap();
  const field = page.getByRole('textbox', { name: 'Enter a group name' });
  await expect(field).toBeFocused();
  await expect(field).toHaveCSS('font-size', '16px'); // Safari zooms in on smaller letters.
  await keyboard.type('かいもの');
  await keyboard.finish('買い物');
  // Safari has ended the composition when the key arrives that did it.
  const choose = (key: string) => field.dispatchEvent('keydown', { key, keyCode: 229, isComposing: false });
  await choose('Enter');
  await choose('Escape');
  await expect(field).toBeFocused();
  await keyboard.type('リスト\n');
  await expect(page.getByRole('button', { name: 'Edit: 買い物リスト' })).toBeVisible();
});

test('bars and menus follow when the phone moves the page to show what is written', async ({ phone: { page } }) => {
  const composer = page.getByRole('textbox', { name: 'Type your idea...' });
  const back = page.getByRole('button', { name: 'Back' });
  const message = page.getByRole('paragraph').getByText('Milk');
  const topOf = async (thing: Locator) => (await thing.boundingBox())?.y ?? 0;
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await composer.tap();
  await page.keyboard.type('Milk');
  await page.getByRole('button', { name: 'Send' }).tap();
  await expect(message).toBeVisible();
  const [backTop, composerTop] = [await topOf(back), await topOf(composer)];
  await page.evaluate(() => {
    const view = window.visualViewport ?? new EventTarget();
    Object.defineProperties(view, { height: { value: innerHeight - 336 }, offsetTop: { value: 300 } });
    view.dispatchEvent(new Event('scroll'));
  });
  await expect.poll(() => topOf(back)).toBe(backTop + 300);
  expect(await topOf(composer)).toBe(composerTop + 300 - 336);
  await message.tap();
  expect(Math.abs((await topOf(page.getByRole('menu'))) - (await topOf(message)))).toBeLessThan(150);
});
