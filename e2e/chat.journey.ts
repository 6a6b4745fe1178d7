import type { Locator, Page } from '@playwright/test';
import { Finger } from './Finger';
import { showKeyboard } from './showKeyboard';
import { expect, test } from './test';

const keyboardTop = 844 - 336;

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
  await page.getByRole('spinbutton', { name: 'Days' }).press('ArrowUp');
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

test('a todo in a conversation is read out once', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  await page.getByRole('button', { name: 'Switch to Task' }).tap();
  await page.getByRole('textbox', { name: 'Add a todo...' }).fill('Milk');
  await page.getByRole('button', { name: 'Send' }).tap();
  const list = page.getByRole('list', { name: 'Chat' });
  await expect(list.getByRole('checkbox', { name: 'Completed' })).toBeVisible();
  expect((await list.ariaSnapshot()).match(/Milk/g)).toHaveLength(1);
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

test('each line of a message begins where its script does', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  const lines = ['Shopping for the weekend', 'خبز', 'apples'];
  await write(page, lines.join('\n'));
  await page.getByRole('button', { name: 'Send' }).tap();
  const begins = () =>
    messages(page).evaluate((message, texts) => {
      const { left, right } = message.getBoundingClientRect();
      const node = message.firstChild as Text;
      return texts.map((text) => {
        const range = document.createRange();
        range.setStart(node, node.data.indexOf(text));
        range.setEnd(node, node.data.indexOf(text) + text.length);
        const line = range.getBoundingClientRect();
        return line.left - left < right - line.right ? 'left' : 'right';
      });
    }, lines.slice(1));
  await expect.poll(begins).toEqual(['right', 'left']);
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

test('a word leads to its day, the day to its first message, and Back to where it began', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  const days = ['2023-05-04', '2024-02-29', '2026-01-02'];
  for (const day of days) {
    await page.clock.setSystemTime(`${day}T09:00`);
    for (const text of ['Good morning', `Lunch on ${day}`, 'Good night']) {
      await write(page, text);
      await page.getByRole('button', { name: 'Send' }).tap();
    }
  }
  await write(page, 'Not sent yet');
  await page.getByRole('button', { name: 'Conversation settings' }).tap();
  await page.getByRole('button', { name: 'Search chat history' }).tap();
  await page.getByRole('searchbox').fill('LUNCH');
  const found = page.getByRole('list', { name: 'Search chat history' }).getByRole('listitem');
  await expect(found).toContainText(days.toReversed());
  await page.getByRole('searchbox').fill('');

  await page.getByRole('button', { name: 'Search by date' }).tap();
  await page.getByRole('button', { name: 'January 2026' }).tap();
  await page.getByRole('button', { name: 'February 2024' }).tap();
  await page.getByRole('button', { name: 'Feb 29, 2024' }).tap();
  await expect(page.locator('[data-highlighted=true]')).toContainText('Good morning');
  await expect(messages(page).filter({ hasText: 'Lunch on 2024-02-29' })).toBeInViewport();
  await expect(page.getByRole('textbox', { name: 'Type your idea...' })).toHaveValue('Not sent yet');
  await page.goBack();
  await expect(page.getByRole('button', { name: 'Feb 29, 2024' })).toBeInViewport();
});

test('a background chosen in one chat leaves the others as they are', async ({ phone }) => {
  const { page } = phone;
  const pink = page.getByRole('button', { name: 'Pale rose' });
  const showBackgrounds = async () => {
    await startChat(page);
    await page.getByRole('button', { name: 'Conversation settings' }).tap();
    await page.getByRole('button', { name: 'Chat background' }).tap();
  };
  await showBackgrounds();
  expect(await countLines(page.getByRole('tab', { name: 'Just this conversation' }), 'Just this')).toBe(1);
  await pink.tap();
  await expect(pink).toHaveAttribute('aria-pressed', 'true');
  for (const title of ['Chat background', 'Conversation settings']) {
    await page.goBack();
    await expect(page.getByRole('heading', { name: title })).toBeHidden();
  }
  await page.getByRole('button', { name: 'Back', exact: true }).tap();
  await showBackgrounds();
  await expect(pink).toHaveAttribute('aria-pressed', 'false');
});

/** Over how many lines the beginning of a text runs. */
function countLines(element: Locator, beginning: string): Promise<number> {
  return element.evaluate(({ firstChild }, { length }) => {
    const range = document.createRange();
    if (!firstChild) return 0;
    range.setStart(firstChild, 0);
    range.setEnd(firstChild, length);
    return range.getClientRects().length;
  }, beginning);
}

async function startChat(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await expect(page.getByRole('textbox', { name: 'Type your idea...' })).toBeVisible();
}

async function write(page: Page, text: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Type your idea...' }).fill(text);
}

async function quote(page: Page, message: Locator): Promise<void> {
  await message.tap();
  await page.getByRole('menuitem', { name: 'Quote' }).tap();
  await expect(page.getByRole('textbox', { name: 'Type your idea...' })).toBeFocused();
}

function messages(page: Page): Locator {
  return page.getByRole('list', { name: 'Chat' }).getByRole('paragraph');
}

async function textsOf(page: Page): Promise<string[]> {
  return messages(page).allInnerTexts();
}

async function bottomOf(element: Locator): Promise<number> {
  const box = await element.boundingBox();
  return box ? box.y + box.height : Number.POSITIVE_INFINITY;
}
