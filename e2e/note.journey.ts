import type { Locator, Page } from '@playwright/test';
import { Finger } from './Finger';
import { keyboardTop, showKeyboard } from './showKeyboard';
import { expect, test } from './test';
import { untilStill } from './untilStill';

test('a shopping list is written with one thumb, and no line hides behind the keyboard', async ({ phone }) => {
  const { page } = phone;
  await showKeyboard(page);
  await page.getByRole('button', { name: 'New note' }).tap();
  await expect(page.getByRole('textbox', { name: 'Task' })).toBeFocused(); // Ready for typing.
  await page.getByLabel('Title').tap();
  await page.keyboard.type('Saturday', { delay: 20 });
  await page.getByRole('textbox', { name: 'Task' }).tap();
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

  // Taking back a new line goes on in the one before.
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Undo' }).tap();
  await page.keyboard.type(' and black');
  await expect(page.getByRole('textbox', { name: 'Task' }).nth(10)).toHaveValue('Tea (green) and black');
  await page.keyboard.press('Control+z');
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

test('a new note takes letters at once, and leaves nothing behind when none came', async ({ phone }) => {
  const { page } = phone;
  await showKeyboard(page);
  const add = page.getByRole('button', { name: 'New note' });
  const field = page.getByRole('textbox', { name: 'Task' });
  // Some phones open their keyboard only within the tap, long before the note is there.
  const isWritingAtTap = page.evaluate(
    () =>
      new Promise((resolve) => {
        addEventListener('click', () => resolve(document.activeElement?.matches('textarea')), { once: true });
      }),
  );
  await add.tap();
  expect(await isWritingAtTap).toBe(true);
  await expect(field).toBeFocused();
  await expect(page.getByRole('button', { name: 'Undo' })).toHaveCount(0); // The user has done nothing yet.
  await page.getByRole('button', { name: 'Back', exact: true }).tap();
  await expect(add).toBeVisible();
  await expect(page.locator('.sticky-tile')).toHaveCount(0);

  // Without waiting for the note, as the first keys on a slow phone.
  await page.evaluate(() => {
    const write = () => document.execCommand('insertText', false, 'Call the bakery\nMilk\nEggs');
    addEventListener('click', write, { once: true });
  });
  await add.tap();
  await page.keyboard.type(' and ham');
  await expect.poll(() => textsOf(page)).toEqual(['Call the bakery', 'Milk', 'Eggs and ham']);
  await page.goBack(); // Ends writing.
  await page.goBack();
  await expect(page.locator('.sticky-tile')).toContainText('Call the bakery');
});

test('all tools of a note stay in reach and in their places while one writes', async ({ phone: { page } }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByRole('button', { name: 'Add todo' }).tap();
  await untilStill(page);
  const place = await page.getByRole('button', { name: 'File' }).boundingBox();
  await page.keyboard.insertText('Milk');
  await expect(page.getByRole('button', { name: 'Undo' })).toBeVisible();
  expect(await page.getByRole('button', { name: 'File' }).boundingBox()).toEqual(place);
  for (const width of [360, 320]) {
    await page.setViewportSize({ width, height: 640 });
    for (const tool of ['Add todo', 'Photos', 'File', 'Redo']) {
      await expect(page.getByRole('button', { name: tool, exact: true })).toBeInViewport({ ratio: 1 });
    }
  }
});

test('a keyboard leads from the title through the texts, and takes steps back and again', async ({ phone }) => {
  const { page } = phone;
  const fields = page.getByRole('textbox', { name: 'Task' });
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').tap();
  await page.keyboard.type('Saturday');
  await page.keyboard.press('Enter');
  await expect(fields).toBeFocused();
  await page.keyboard.type('Milk');
  await page.keyboard.press('Enter');
  await expect(fields.last()).toBeFocused();
  const longText = 'Bread from the bakery, two or three loaves of it';
  const isLeftAtOnce = await page.evaluate((text) => {
    document.execCommand('insertText', false, text);
    const key = new KeyboardEvent('keydown', { key: 'ArrowUp', bubbles: true, cancelable: true });
    return !document.activeElement?.dispatchEvent(key); // In the same frame, as from quick fingers.
  }, longText);
  expect(isLeftAtOnce).toBe(false); // It has another line above.
  await page.keyboard.press('ArrowUp');
  await expect(fields.last()).toBeFocused();
  await page.keyboard.press('ArrowUp');
  await expect(fields.first()).toBeFocused();
  await page.keyboard.press('End');
  await page.keyboard.type('!');
  await expect(page.getByRole('checkbox', { name: 'Milk!' })).toBeVisible();
  await page.keyboard.press('Control+z');
  await expect(fields.first()).toHaveValue('Milk');
  await page.keyboard.press('Control+y');
  await expect(fields.first()).toHaveValue('Milk!');
  await page.keyboard.press('Home');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.type('- ');
  await expect(fields.last()).toHaveValue(`- ${longText}`);
});

test('a tab killed at any moment of writing, ticking, carrying and undoing loses and doubles nothing', async ({
  phone,
}) => {
  const random = seededRandom(Number(process.env.SEED ?? 7));
  const pick = (count: number) => Math.floor(random() * count);
  const oneOf = async (all: Locator) => all.nth(pick(await all.count()));
  let { page } = phone;
  await page.getByRole('button', { name: 'New note' }).tap();
  await expect(page.getByRole('textbox', { name: 'Task' })).toBeFocused();
  await page.getByLabel('Title').fill('Endless');
  await page.getByRole('textbox', { name: 'Task' }).tap();
  await page.keyboard.type('First');
  await page.goBack();
  await page.goBack();
  await page.getByText('Endless').first().tap(); // Opened anew, the note keeps its title whatever is taken back.
  await page.getByRole('textbox', { name: 'Task' }).tap();
  for (let round = 0; round < 3; round++) {
    const finger = await Finger.on(page);
    for (let step = 0; step < 7; step++) {
      const act = pick(6);
      const open = page.getByRole('listitem').filter({ has: page.getByRole('checkbox', { checked: false }) });
      const handles = open.getByRole('button', { name: 'More: ' });
      if (act === 0) await (await oneOf(page.getByRole('checkbox'))).tap();
      else if (act === 1) await page.keyboard.press('Control+z');
      else if (act === 2) await (await oneOf(page.getByRole('textbox', { name: 'Task' }))).tap();
      else if (act === 3 && (await handles.count())) await finger.carry(await oneOf(handles), pick(200) - 100);
      else await page.keyboard.press('Enter');
      await page.keyboard.type(` ${round}.${step}`, { delay: pick(60) });
    }
    await phone.letWorkersRun(100);
    // What was opened again a moment ago stands among the completed ones still.
    const reopened = (await rowsOf(page, [], '[aria-label=Completed] [data-row]')).filter((row) => row.startsWith(' '));
    const before = await rowsOf(page, reopened);
    await phone.killTab();
    page = await phone.openTab();
    await page.getByText('Endless').first().tap();
    await expect.poll(() => rowsOf(page, reopened), { message: `round ${round}` }).toEqual(before);
    await page.getByRole('textbox', { name: 'Task' }).last().tap();
  }
});

test('a tap edits at the letter it hit, and input methods and pasted lists work as anywhere', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'New note' }).tap();
  const field = page.getByRole('textbox', { name: 'Task' }).first();
  await field.tap(); // Once the page stands still.
  await field.fill('Call the bakery about the cake at www.example.com');
  await page.goBack();
  await expect(page.getByRole('link', { name: 'www.example.com' })).toBeVisible();

  await tapBefore(page, 'bakery');
  for (const letter of 'old ') {
    await page.keyboard.type(letter);
    await phone.letWorkersRun(400); // Each letter is stored and shown again before the next one.
  }
  await expect(field).toHaveValue('Call the old bakery about the cake at www.example.com');

  const devTools = await phone.context.newCDPSession(page);
  await page.keyboard.press('Control+End');
  await page.keyboard.press('Enter');
  const next = page.getByRole('textbox', { name: 'Task' }).nth(1);
  await expect(next).toBeFocused();
  for (const text of ['に', 'にほ', 'にほん']) {
    const { length } = text;
    await devTools.send('Input.imeSetComposition', { text, selectionStart: length, selectionEnd: length });
    await phone.letWorkersRun(400);
  }
  await page.keyboard.press('Control+End'); // A key of the input method itself.
  await devTools.send('Input.insertText', { text: '日本' });
  await expect(next).toHaveValue('日本');
  await phone.letWorkersRun(400);

  await devTools.send('Input.insertText', { text: '\none\ntwo\n' });
  await expect(next).toHaveValue('日本\none\ntwo\n');
  await page.keyboard.press('Control+z');
  await expect(next).toHaveValue('日本');
  await page.keyboard.press('Control+Shift+z');
  await expect(next).toHaveValue('日本\none\ntwo');
});

async function tapBefore(page: Page, word: string): Promise<void> {
  const text = page.getByRole('list', { name: 'Todos' }).getByText(word);
  const place = await text.evaluate((element, wanted) => {
    const node = [...element.childNodes].find((child) => child.textContent?.includes(wanted));
    const range = document.createRange();
    if (node) range.setStart(node, node.textContent?.indexOf(wanted) ?? 0);
    const { left, top, height } = range.getBoundingClientRect();
    return { x: left, y: top + height / 2 };
  }, word);
  await page.touchscreen.tap(place.x + 1, place.y);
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

/** Every row that holds something: the open ones in order, then those that were done or are `late` in their place. */
async function rowsOf(page: Page, late: readonly string[], rowsAt = '[data-row]'): Promise<string[]> {
  const rows = await page.locator(rowsAt).evaluateAll((elements) =>
    elements.map((row) => {
      const isTicked = row.querySelector<HTMLInputElement>('input')?.checked ?? false;
      return `${isTicked ? 'x' : ''} ${row.querySelector('textarea')?.value.trim() ?? ''}`;
    }),
  );
  const written = rows.filter((row) => row.trim() && row.trim() !== 'x');
  const isElsewhere = (row: string) => row.startsWith('x') || late.includes(row);
  return [...written.filter((row) => !isElsewhere(row)), ...written.filter(isElsewhere).sort()];
}

function seededRandom(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}
