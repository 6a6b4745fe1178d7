import { keyboardTop, showKeyboard } from './showKeyboard';
import { expect, test } from './test';
import { untilStill } from './untilStill';

test('a line far down in a long text comes up when the keyboard covers it', async ({ phone }) => {
  const { page } = phone;
  await showKeyboard(page);
  await page.getByRole('button', { name: 'New note' }).tap();
  const visibleHeight = () => page.evaluate(() => window.visualViewport?.height);
  await expect.poll(visibleHeight).toBe(keyboardTop);
  await page.getByRole('textbox', { name: 'Task' }).fill('A line\n'.repeat(60));
  await page.goBack(); // Ends writing.
  await expect.poll(visibleHeight).toBe(844);
  const scrollTop = () => page.locator('.sticky-note-scroller').evaluate((page) => page.scrollTop);
  const before = await scrollTop();
  const belowKeyboardTop = 200;
  await page.touchscreen.tap(200, keyboardTop + belowKeyboardTop);
  await expect.poll(scrollTop).toBeGreaterThan(before + belowKeyboardTop);
});

for (const [kind, line, count] of [
  ['one line', 'word ', 200_000],
  ['thousands of lines with links', 'A line that names https://example.com\n', 18_000],
] as const) {
  test(`a text of a million letters in ${kind} opens and is written on without waiting`, async ({ phone }) => {
    const { page } = phone;
    await page.getByRole('button', { name: 'New note' }).tap();
    await page.getByRole('button', { name: 'Add todo', exact: true }).tap();
    const field = page.getByRole('textbox', { name: 'Task' });
    await field.evaluate((input: HTMLTextAreaElement, text) => {
      input.value = text; // Typed by the test tool it would take minutes.
      input.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertFromPaste' }));
    }, line.repeat(count));
    await page.goBack();
    await page.goBack();

    await page.evaluate(() => {
      const tasks = new PerformanceObserver((list) => {
        for (const { duration } of list.getEntries()) Object.assign(window, { longest: Math.max(duration, longest()) });
      });
      const longest = () => Number(Reflect.get(window, 'longest') ?? 0);
      tasks.observe({ type: 'longtask' });
    });
    const longestTask = () => page.evaluate(() => Number(Reflect.get(window, 'longest') ?? 0));
    await page.getByText(line.trim()).first().tap();
    const shown = page.locator('.sticky-entry-shown');
    await expect(shown).toContainText(line.trim());
    await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))));
    expect(await longestTask()).toBeLessThan(2000);

    await untilStill(page);
    await page.touchscreen.tap(200, 600);
    await expect(field).toBeFocused();
    await page.evaluate(() => Reflect.deleteProperty(window, 'longest'));
    await page.keyboard.press('#');
    await expect.poll(() => shown.evaluate((text) => text.textContent.indexOf('#'))).toBeGreaterThan(100);
    expect(await longestTask()).toBeLessThan(2000);
  });
}

test('what the user is led to in a long note is in sight, and an entry longer than the screen stays where it is read', async ({
  phone,
}) => {
  const { page } = phone;
  const scrollTop = () => page.locator('.sticky-note-scroller').evaluate((area) => area.scrollTop);
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').fill('Another');
  await page.goBack();
  await page.goBack();
  await expect(page.getByLabel('Title')).toHaveCount(0);
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').fill('Long');
  await page.getByRole('button', { name: 'Add todo', exact: true }).tap();
  for (let line = 0; line < 45; line++) {
    await page.keyboard.insertText(`Todo ${line} ${'and more of it '.repeat(line % 7)}`);
    await page.keyboard.press('Enter');
  }
  await page.keyboard.insertText('The needle');
  await page.goBack();
  await page.goBack();
  await expect(page.getByLabel('Title')).toHaveCount(0);
  await page.getByRole('button', { name: 'More', exact: true }).tap();
  await page.getByRole('menuitem', { name: 'Search' }).tap();
  await page.getByRole('searchbox').fill('needle');
  await expect(page.getByText('Another')).toHaveCount(0);
  await page.getByText('Long', { exact: true }).tap();
  await expect(page.getByRole('textbox', { name: 'Task' }).last()).toBeInViewport({ ratio: 1 });

  await page
    .getByRole('textbox', { name: 'Task' })
    .last()
    .fill(`${'Line\n'.repeat(120)}end`);
  await phone.letWorkersRun(700); // A pause ends the step.
  await page.keyboard.type(' of it');
  const before = await scrollTop();
  await page.keyboard.press('Control+z');
  await expect(page.getByRole('textbox', { name: 'Task' }).last()).toHaveValue(/end$/);
  await phone.letWorkersRun(100);
  expect(Math.abs((await scrollTop()) - before)).toBeLessThan(200);
});

test('a search leads to the word itself, however long the text around it', async ({ phone }) => {
  const { page } = phone;
  const words = (count: number) => 'Some words of a text that goes on and on. '.repeat(count);
  await page.getByRole('button', { name: 'New note' }).tap();
  await expect(page.getByRole('textbox', { name: 'Task' })).toBeFocused();
  await page.keyboard.insertText(`${words(120)}The needle. ${words(80)}Another needle.`);
  await page.goBack(); // Ends writing.
  await page.goBack();
  await expect(page.getByLabel('Title')).toHaveCount(0);
  await page.getByRole('button', { name: 'More', exact: true }).tap();
  await page.getByRole('menuitem', { name: 'Search' }).tap();
  await page.getByRole('searchbox').fill('needle');
  await page.locator('.sticky-tile').tap();
  const finds = page.locator('.sticky-entry-shown mark');
  await expect(finds.first()).toBeInViewport();
  await page.getByRole('button', { name: 'Next match' }).tap();
  await expect(finds.last()).toBeInViewport();
  const isCurrent = (find: Element) => {
    const [mark] = CSS.highlights.get('current-find') ?? [];
    return find.contains(mark?.startContainer ?? null);
  };
  await expect.poll(() => finds.last().evaluate(isCurrent)).toBe(true);
  await page.getByRole('button', { name: 'Next match' }).tap();
  await expect(finds.first()).toBeInViewport();
});

test('each find in 40,000 letters is marked, the next one comes into sight, and marks follow what is written', async ({
  phone: { page },
}) => {
  const words = 'Some words of a text that goes on and on.\n'.repeat(120);
  await page.getByRole('button', { name: 'New note' }).tap();
  const field = page.getByRole('textbox', { name: 'Task' });
  await expect(field).toBeFocused();
  await page.keyboard.insertText([1, 2, 3, 4, 5, 6, 7, 8].map((number) => `${words}Needle ${number}\n`).join(''));
  await page.goBack(); // Ends writing.
  await page.getByRole('button', { name: 'More', exact: true }).tap();
  await page.getByRole('menuitem', { name: 'Search' }).tap();
  await page.getByRole('searchbox').fill('needle');
  const marked = () => page.evaluate(() => [...(CSS.highlights.get('long-text-find') ?? [])].map(String));
  await expect.poll(marked).toEqual(Array(8).fill('Needle'));
  const isInSight = () =>
    page.evaluate(() => {
      const [mark] = [...(CSS.highlights.get('current-find') ?? [])] as Range[];
      const { top = 0, bottom = 0 } = mark?.getBoundingClientRect() ?? {};
      const isSixth = mark?.startContainer.textContent?.startsWith('Needle 6', mark.startOffset);
      return isSixth && top > 60 && bottom < innerHeight;
    });
  for (let find = 2; find <= 6; find++) await page.getByRole('button', { name: 'Next match' }).tap();
  await expect.poll(isInSight).toBe(true);

  await field.evaluate((input: HTMLTextAreaElement) => input.setSelectionRange(0, 0));
  await field.focus();
  await page.keyboard.type('A needle and ');
  await expect.poll(marked).toEqual(['needle', ...Array(8).fill('Needle')]);
});

test('a long text is read out once, whether it is only read or written in', async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'New note' }).tap();
  const field = page.getByRole('textbox', { name: 'Task' });
  await expect(field).toBeFocused();
  await page.keyboard.insertText(`${'A line of a long text\n'.repeat(1000)}The last line`);
  const timesRead = async () =>
    (await page.getByRole('list', { name: 'Todos' }).ariaSnapshot()).match(/The last line/g)?.length;
  await expect.poll(timesRead).toBe(1);
  await page.goBack(); // Ends writing.
  await page.goBack();
  await page.locator('.sticky-tile').tap();
  await expect.poll(timesRead).toBe(1);
  await field.focus();
  await expect(field).toHaveValue(/The last line$/);
  await expect.poll(timesRead).toBe(1);
});

test('Enter within a text keeps its place, which Undo comes back to', async ({ phone: { page } }) => {
  await page.getByRole('button', { name: 'New note' }).tap();
  const task = page.getByRole('textbox', { name: 'Task' });
  await expect(task).toBeFocused();
  await page.keyboard.type('The lecture of today');
  for (let letter = 0; letter < 9; letter++) await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('Enter');
  await expect(task).toHaveCount(2);
  await page.getByRole('button', { name: 'Undo' }).tap();
  await expect(task).toHaveCount(1);
  await page.keyboard.type('!');
  await expect(task).toHaveValue('The lecture! of today');
  await page.keyboard.press('Shift+Enter');
  await expect(task).toHaveValue('The lecture!\n of today');
});
