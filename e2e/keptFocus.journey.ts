import { openManualBackup } from './backupSteps';
import { messages, startChat, write } from './conversation';
import { Keyboard } from './Keyboard';
import { expect, test } from './test';
import { writeTodos } from './writeTodos';

/** Chromium's screen readers press with a mouse that has no weight; those of Firefox press nothing before they click. */
const screenReaders = { Chromium: 'mouse', Firefox: '' } as const;

for (const [browser, pointerType] of Object.entries(screenReaders)) {
  test(`a screen reader in ${browser} ticks one todo after the other, and a mouse leads no focus`, async ({
    phone: { page },
  }) => {
    const keyboard = await Keyboard.on(page);
    const tick = (name: string) =>
      page.getByRole('checkbox', { name }).evaluate((box, pointer) => {
        const { x: clientX, y: clientY } = box.getBoundingClientRect();
        const press = { bubbles: true, cancelable: true, isPrimary: true, pointerType: pointer, clientX, clientY };
        box.focus();
        if (pointer) for (const type of ['pointerdown', 'pointerup']) box.dispatchEvent(new PointerEvent(type, press));
        box.dispatchEvent(new PointerEvent('click', { ...press, detail: 1 }));
      }, pointerType);
    await writeTodos(page, ['Bread', 'Milk', 'Eggs', 'Tea', 'Rice']);
    await tick('Bread');
    await expect.poll(() => keyboard.heard()).toBe('checkbox Milk');
    await tick('Milk');
    await tick('Eggs');
    await expect.poll(() => keyboard.heard(), 'after two that leave together').toBe('checkbox Tea');
    await tick('Rice');
    await expect.poll(() => keyboard.heard(), 'the last of several').toBe('checkbox Tea');
    await page.getByRole('checkbox', { name: 'Rice' }).click();
    await expect(page.getByRole('heading', { name: 'Completed 3' })).toBeVisible();
    expect(await keyboard.heard()).toBe('');
    await tick('Rice');
    await tick('Tea');
    await expect.poll(() => keyboard.heard(), 'with nothing left to tick').toBe('button Completed 5');
  });
}

test('a todo that the arrows take to another priority says so, and its menu shows it', async ({ phone: { page } }) => {
  const keyboard = await Keyboard.on(page);
  await writeTodos(page, ['Bread', 'Milk']);
  await page.getByRole('button', { name: 'More: Bread' }).tap();
  await page.getByRole('radio', { name: 'High' }).tap();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await keyboard.press('button More: Bread');
  await keyboard.press('button Move down');
  await expect(page.locator('[aria-live=polite]').getByText('None: Bread, 1 of 2')).toBeAttached();
  await expect(page.getByRole('radio', { checked: true })).toHaveText('None');
});

test('whoever deletes, selects or names something in a chat by keyboard goes on from there', async ({
  phone: { page },
}) => {
  const keyboard = await Keyboard.on(page);
  await startChat(page);
  for (const text of ['One', 'Two', 'Three']) {
    await write(page, text);
    await page.getByRole('button', { name: 'Send' }).tap();
  }
  await page.locator('.chat-bubble', { hasText: 'Two' }).focus();
  await page.keyboard.press('Enter');
  await keyboard.press('menuitem Delete');
  await keyboard.press('button Delete');
  await expect(messages(page)).toHaveText(['One', 'Three']);
  await expect(page.locator('.chat-bubble', { hasText: 'Three' })).toBeFocused();

  await page.keyboard.press('Enter');
  await keyboard.press('menuitem Select');
  await expect.poll(() => keyboard.heard()).toBe('button Three');
  await page.keyboard.press('Escape');
  await expect(page.locator('.chat-bubble', { hasText: 'Three' })).toBeFocused();

  await keyboard.press('button Edit: Untitled chat');
  await page.keyboard.type('Numbers');
  await page.keyboard.press('Enter');
  await expect.poll(() => keyboard.heard()).toBe('button Edit: Numbers');
});

test('whoever exports a backup by keyboard comes back to where it began', async ({ phone: { page } }) => {
  const keyboard = await Keyboard.on(page);
  await openManualBackup(page);
  await keyboard.press('button Export backup');
  await page.getByRole('button', { name: 'Cancel' }).waitFor(); // Until then, the Tab key goes on in the sheet.
  await keyboard.press('button Cancel');
  await expect.poll(() => keyboard.heard()).toBe('button Export backup');
});

test('what the Tab key leads to never lies behind the bar of tabs', async ({ phone: { page } }) => {
  await page.getByRole('button', { name: 'Settings' }).tap();
  const rows = page.locator('.settings-row');
  const last = rows.filter({ hasText: 'About' });
  await expect(last).toBeAttached();
  const barTop = (await page.locator('.tab-bar').boundingBox())?.y ?? 0;
  await rows.first().focus();
  while (!(await last.evaluate((row) => row.matches(':focus')))) {
    await page.keyboard.press('Tab');
    const { y = 0, height = 0 } = (await page.locator(':focus').boundingBox()) ?? {};
    expect(y + height, await page.locator(':focus').innerText()).toBeLessThanOrEqual(barTop);
  }
});
