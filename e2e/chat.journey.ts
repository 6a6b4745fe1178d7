import type { Locator, Page } from '@playwright/test';
import { messages, startChat, write } from './conversation';
import { Finger } from './Finger';
import { keyboardTop, showKeyboard } from './showKeyboard';
import { expect, test } from './test';

test('fifty messages in a row: the keyboard stays, no letter is lost, the newest is in sight', async ({ phone }) => {
  const { page } = phone;
  await showKeyboard(page);
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await expect(page.getByRole('textbox', { name: 'Type your idea...' })).toBeFocused(); // Ready for typing.
  const texts = Array.from({ length: 50 }, (_, index) => `No ${index + 1}`);
  await page.evaluate(() => {
    Object.assign(window, { focusChanges: 0 });
    addEventListener('focusout', () =>
      Object.assign(window, { focusChanges: Reflect.get(window, 'focusChanges') + 1 }),
    );
  });
  for (const text of texts) {
    await page.keyboard.type(text);
    await page.getByRole('button', { name: 'Send' }).tap();
    expect(await bottomOf(messages(page).last()), text).toBeLessThan(keyboardTop);
  }
  expect(await textsOf(page)).toEqual(texts);
  expect(await page.evaluate(() => Reflect.get(window, 'focusChanges'))).toBe(0);

  await page.getByRole('button', { name: 'Back', exact: true }).tap();
  await page.getByRole('button', { name: /^Untitled chat/ }).tap();
  await expect(messages(page).last()).toHaveText('No 50');
});

test('a message that cannot be stored comes back into the field', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  await write(page, 'First');
  await page.evaluate(() => {
    const { postMessage } = Worker.prototype;
    Worker.prototype.postMessage = function (...values: unknown[]) {
      const isSending = Reflect.get(Object(values[0]), 'method') === 'sendMessage';
      if (!isSending) return Reflect.apply(postMessage, this, values);
      Worker.prototype.postMessage = postMessage;
      throw new Error('The store does not answer');
    };
  });
  await page.getByRole('button', { name: 'Send' }).tap();
  await expect(page.getByRole('status')).toContainText('Save failed');
  const field = page.getByRole('textbox', { name: 'Type your idea...' });
  await expect(field).toHaveValue('First');
  expect(await bottomOf(page.getByRole('status').getByText('Save failed'))).toBeLessThan(
    (await field.boundingBox())?.y ?? 0,
  );
  await expect(messages(page)).toHaveCount(0);
  await page.getByRole('button', { name: 'Send' }).tap();
  await expect(messages(page)).toHaveText(['First']);
});

test('messages are quoted, changed, chosen and deleted where they stand', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  const send = async (text: string) => {
    await write(page, text);
    await page.getByRole('button', { name: 'Send' }).tap();
  };
  const act = async (text: string, action: string) => {
    await messages(page).getByText(text, { exact: true }).tap();
    await page.getByRole('menuitem', { name: action }).tap();
  };
  await send('Milk');
  await send('Bread');
  await act('Milk', 'Quote');
  await send('Two litres');
  await act('Bread', 'Edit');
  await page.getByRole('textbox', { name: 'Edit message' }).fill('Rye bread');
  await page.getByRole('button', { name: 'Save' }).tap();
  await expect(messages(page)).toHaveText(['Milk', 'Rye bread', 'Two litres']);

  await act('Rye bread', 'Select');
  await page.getByRole('button', { name: 'Milk', pressed: false }).first().tap();
  await page.getByRole('button', { name: 'Delete' }).tap();
  await page.getByRole('alertdialog', { name: 'Delete 2 messages?' }).getByRole('button', { name: 'Delete' }).tap();
  await expect(messages(page)).toHaveText(['Two litres']);

  await page.reload();
  await page.getByRole('button', { name: /^Untitled chat/ }).tap();
  await expect(messages(page)).toHaveText(['Two litres']);
  await expect(page.getByRole('button', { name: 'Milk' })).toBeVisible(); // What was quoted can still be read.
});

test('every action of a message is reached by keyboard', async ({ phone: { page } }) => {
  await startChat(page);
  await write(page, 'Milk');
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Send' })).toBeFocused();
  await page.keyboard.press('Enter');
  await expect(messages(page)).toHaveText(['Milk']);
  const focused = page.locator(':focus');
  const bubble = page.locator('.chat-bubble');
  await expect(async () => {
    await page.keyboard.press('Shift+Tab');
    await expect(bubble).toBeFocused({ timeout: 100 });
  }).toPass();

  await page.keyboard.press('Enter');
  const names = await page.getByRole('menuitem').evaluateAll((items) => items.map((item) => item.ariaLabel));
  expect(names).toContain('Delete');
  for (const name of names) {
    await expect(focused).toHaveAccessibleName(name ?? '');
    await page.keyboard.press('Tab');
  }
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('menu')).toHaveCount(0);
  await expect(bubble).toBeFocused();

  await page.keyboard.press('Enter');
  for (const key of ['ArrowDown', 'ArrowRight', 'ArrowUp', 'ArrowRight']) await page.keyboard.press(key);
  await expect(focused).toHaveAccessibleName('Edit');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('textbox', { name: 'Edit message' })).toHaveValue('Milk');
});

test('a message stands where its time belongs', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  for (const text of ['Today', 'Since yesterday']) {
    await write(page, text);
    await page.getByRole('button', { name: 'Send' }).tap();
  }
  await messages(page).getByText('Since yesterday').tap();
  await page.getByRole('menuitem', { name: 'Edit' }).tap();
  await page.getByRole('button', { name: /^Message time: / }).tap();
  await page.getByRole('slider', { name: 'Days' }).press('ArrowUp');
  await page.getByRole('button', { name: 'Done' }).tap();
  await page.getByRole('button', { name: 'Save' }).press('Enter'); // A tap there so soon counts for Done.
  await expect(messages(page)).toHaveText(['Since yesterday', 'Today']);
});

test('a double tap on Send sends once and changes nothing else', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  for (const text of ['First', 'Second']) {
    await page.getByRole('textbox', { name: 'Type your idea...' }).tap();
    await page.keyboard.type(text);
    const box = await page.getByRole('button', { name: 'Send' }).boundingBox();
    for (let tap = 0; tap < 2; tap++) await page.touchscreen.tap((box?.x ?? 0) + 22, (box?.y ?? 0) + 22);
  }
  await expect(messages(page)).toHaveText(['First', 'Second']);
  const sides = page.getByRole('list', { name: 'Chat' }).getByRole('img');
  await expect(sides, 'both are from one side, which is named once').toHaveAccessibleName('Me');
  await expect(page.getByRole('textbox', { name: 'Type your idea...' })).toBeFocused();
  await expect(page.getByRole('button', { name: 'More', expanded: true })).toBeHidden();
});

test('a quoted message stays in sight while it is answered', async ({ phone }) => {
  const { page } = phone;
  await showKeyboard(page);
  await startChat(page);
  for (const text of ['Where?', 'First', 'Second', 'Third', 'Fourth', 'Fifth', 'Sixth', 'Seventh', 'Eighth']) {
    await write(page, text);
    await page.getByRole('button', { name: 'Send' }).tap();
  }
  await page.getByRole('textbox', { name: 'Type your idea...' }).blur();
  const question = messages(page).getByText('Where?');
  await expect(question).toBeInViewport({ ratio: 1 });
  await quote(page, question);
  await expect.poll(() => page.evaluate(() => visualViewport?.height)).toBe(keyboardTop);
  await expect(question).toBeInViewport({ ratio: 1 });
  await page.keyboard.type('Here');
  await expect(question).toBeInViewport({ ratio: 1 });
});

test('the browser does not take a swipe to the side for its own way back', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  const end = page.evaluate(() => {
    return new Promise((resolve) => {
      for (const type of ['pointerup', 'pointercancel']) addEventListener(type, () => resolve(type), { once: true });
    });
  });
  const finger = await Finger.on(page);
  await finger.press(page.getByRole('paragraph').getByText('No messages yet'));
  await finger.move(180, 4);
  await finger.lift();
  expect(await end).toBe('pointerup');
});

test('a long quote can be read to its end', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  const lines = Array.from({ length: 40 }, (_, index) => `Line ${index + 1}`).join('\n');
  await write(page, lines);
  await page.getByRole('button', { name: 'Send' }).tap();
  await quote(page, messages(page));
  await page.getByRole('button', { name: /^Me: Line 1/ }).tap();
  const whole = page.locator('[data-top]').getByText(lines);
  await expect(whole).toHaveCount(1); // The page above is there.
  const finger = await Finger.on(page);
  await finger.press(whole);
  await finger.move(0, -500, 20);
  await finger.lift();
  await expect.poll(() => bottomOf(whole)).toBeLessThan(844);
});

async function quote(page: Page, message: Locator): Promise<void> {
  await message.tap();
  await page.getByRole('menuitem', { name: 'Quote' }).tap();
  await expect(page.getByRole('textbox', { name: 'Type your idea...' })).toBeFocused();
}

async function textsOf(page: Page): Promise<string[]> {
  return messages(page).allInnerTexts();
}

async function bottomOf(element: Locator): Promise<number> {
  const box = await element.boundingBox();
  return box ? box.y + box.height : Number.POSITIVE_INFINITY;
}
