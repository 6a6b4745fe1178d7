import type { Page } from '@playwright/test';
import { AndroidKeyboard } from './AndroidKeyboard';
import { Keyboard } from './Keyboard';
import type { Phone } from './Phone';
import { expect, test } from './test';
import { list, textsOf } from './todoLists';
import { untilStill } from './untilStill';

// Whoever taps "New note" writes at once, and may be gone before a slow phone has made the note.

const newNote = (page: Page) => page.getByRole('button', { name: 'New note' });
const tiles = (page: Page) => page.locator('.sticky-tile');

test('whoever leaves a new note before it can be written in finds in it what they wrote', async ({
  phone: { page },
}) => {
  const release = await holdStore(page, 'loadMessages');
  await newNote(page).tap();
  await expect(page.getByLabel('Title')).toBeVisible();
  await page.keyboard.type('Milk\nBread');
  await page.goBack();
  await release();
  await expect(newNote(page)).toBeVisible();
  await tiles(page).tap();
  await expect.poll(() => textsOf(list(page, 'Todos'))).toEqual(['Milk', 'Bread']);
});

for (const [end, restart] of [
  ['a reload', async ({ page }) => void (await page.reload())],
  ['a killed tab', async (phone) => void (await phone.killTab().then(() => phone.openTab()))],
  [
    'Back, and Back again',
    async (phone) => {
      await phone.page.goBack();
      await expect(phone.page.getByRole('status')).toBeVisible();
      await phone.page.goBack();
      await phone.page.waitForURL('about:blank');
      await phone.openTab();
    },
  ],
] satisfies [string, (phone: Phone) => Promise<void>][]) {
  test(`what was written before there was a note outlives ${end}, once`, async ({ phone }) => {
    await holdStore(phone.page, 'createThread');
    await newNote(phone.page).tap();
    await phone.page.keyboard.type('Milk\nBread');
    await restart(phone);
    await expect(tiles(phone.page)).toHaveText(/Milk\s*Bread/);
    await phone.page.reload();
    await expect(tiles(phone.page)).toHaveText(/Milk\s*Bread/);
  });
}

test('a reload right after the note got what was written makes no second note', async ({ phone: { page } }) => {
  const release = await holdStore(page, 'createThread');
  await newNote(page).tap();
  await page.keyboard.type('Milk\nBread');
  await release();
  await holdStore(page, 'hasAnyCard'); // So the page is never told that everything is stored.
  await expect.poll(() => textsOf(list(page, 'Todos'))).toEqual(['Milk', 'Bread']);
  await page.reload();
  await expect(tiles(page)).toHaveText(/Milk\s*Bread/);
});

test('whoever names a new note before its list is there sees the list appear below', async ({ phone: { page } }) => {
  const release = await holdStore(page, 'loadMessages');
  await newNote(page).tap();
  await page.getByLabel('Title').tap({ trial: true });
  await page.keyboard.type('Milk\nBread');
  await page.getByLabel('Title').tap();
  await page.keyboard.type('Shopping');
  await release();
  await expect.poll(() => textsOf(list(page, 'Todos'))).toEqual(['Milk', 'Bread']);
  await expect(page.getByLabel('Title')).toBeFocused();
  await expect(page.getByLabel('Title')).toHaveValue('Shopping');
});

test('where a new note begins with its title, the lines after the first become its list', async ({
  phone: { page },
}) => {
  await newNote(page).tap();
  await expect(page.getByRole('textbox', { name: 'Task' })).toBeFocused();
  await page.getByRole('button', { name: 'More', exact: true }).tap();
  await page.getByRole('menuitem', { name: 'Note settings' }).tap();
  await page.getByRole('radio', { name: 'None' }).tap();
  await page.reload();
  const release = await holdStore(page, 'loadMessages');
  await newNote(page).tap();
  await page.getByLabel('Title').tap({ trial: true });
  await page.keyboard.type('Shopping\nMilk\nBread');
  await release();
  await expect(page.getByLabel('Title')).toHaveValue('Shopping');
  await page.goBack();
  await expect(tiles(page)).toHaveText(/Shopping\s*Milk\s*Bread/);
});

test('a new note stays one, with every letter, when a second tap and a look at the chats follow', async ({
  phone: { page },
}) => {
  const release = await holdStore(page, 'createThread');
  await newNote(page).tap();
  await page.keyboard.type('Milk');
  await newNote(page).tap();
  await page.keyboard.type(' and');
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.keyboard.type(' bread');
  await release();
  await expect.poll(() => textsOf(list(page, 'Todos'))).toEqual(['Milk and bread']);
  await page.keyboard.type('!');
  await expect.poll(() => textsOf(list(page, 'Todos'))).toEqual(['Milk and bread!']);
});

test('what was written before there was a conversation comes into its composer', async ({ phone: { page } }) => {
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  const release = await holdStore(page, 'createThread');
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await page.keyboard.type('Milk and bread');
  await release();
  await expect(page.getByRole('textbox', { name: 'Type your idea...' })).toHaveValue('Milk and bread');
  await page.keyboard.type('!');
  await page.getByRole('button', { name: 'Send' }).tap();
  await expect(page.getByRole('paragraph').getByText('Milk and bread!')).toBeVisible();
});

test('whoever wants to add a photo before a new conversation is there goes on with that', async ({
  phone: { page },
}) => {
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  const release = await holdStore(page, 'loadConversation');
  await page.getByRole('button', { name: 'New conversation' }).tap();
  const more = page.locator('footer').getByRole('button', { name: 'More', exact: true });
  await more.waitFor();
  await untilStill(page);
  await more.tap();
  await expect(more).toHaveAttribute('aria-expanded', 'true');
  await release();
  await expect(page.getByRole('paragraph').getByText('No messages yet')).toBeVisible();
  await expect(more).toHaveAttribute('aria-expanded', 'true');
  await expect(page.getByRole('textbox')).not.toBeFocused();
});

for (const [list, addButton, firstMethod] of [
  ['Notes', 'New note', 'loadMessages'],
  ['Chat', 'New conversation', 'loadConversation'],
] as const) {
  test(`whoever has gone on by the Tab key stays there when the text field comes: ${addButton}`, async ({ phone }) => {
    const { page } = phone;
    await page.getByRole('button', { name: list, exact: true }).tap();
    const release = await holdStore(page, firstMethod);
    await page.getByRole('button', { name: addButton }).tap();
    const back = page.getByRole('button', { name: 'Back', exact: true });
    await back.waitFor();
    await (await Keyboard.on(page)).reach('button Back');
    await release();
    await phone.letWorkersRun(500);
    await expect(back).toBeFocused();
  });
}

test('nothing that was chosen before covers a new note when it comes over a slow line at last', async ({
  phone: { page, context },
}) => {
  const held: (() => Promise<void>)[] = [];
  await context.route('**/assets/menuPages-*.js', (route) => void held.push(() => route.continue()));
  await page.getByRole('button', { name: 'More', exact: true }).tap();
  await page.getByRole('menuitem', { name: 'Archive' }).tap();
  await newNote(page).tap();
  const task = page.getByRole('textbox', { name: 'Task' });
  await expect(task).toBeFocused();
  const isThere = page.waitForResponse(/menuPages-.*js/);
  for (const release of held) await release();
  await (await isThere).finished();
  await page.keyboard.type('Milk and bread', { delay: 30 });
  await expect(task).toHaveValue('Milk and bread');
});

test('a word that Android is composing when the note is there comes into it whole, and once', async ({ phone }) => {
  const { page } = phone;
  const keyboard = await AndroidKeyboard.on(page, { delay: 50 });
  const release = await holdStore(page, 'loadMessages');
  await newNote(page).tap();
  await expect(page.getByLabel('Title')).toBeVisible();
  await keyboard.type('oat milk');
  await keyboard.finish('milk\n');
  await keyboard.type('w');
  await release();
  await keyboard.type('wholemeal');
  await keyboard.finish('wholemeal\n');
  const todos = list(page, 'Todos');
  await expect.poll(() => textsOf(todos)).toEqual(['oat milk', 'wholemeal', '']);
  await keyboard.type('eggs');
  await expect.poll(() => textsOf(todos)).toEqual(['oat milk', 'wholemeal', 'eggs']);
});

/** From this call on, everything waits that the page asks of its store, as behind other work on a slow phone. */
async function holdStore(page: Page, firstMethod: string): Promise<() => Promise<void>> {
  await page.evaluate((first) => {
    const { postMessage } = Worker.prototype;
    const waiting: (() => void)[] = [];
    let store: Worker | undefined;
    Worker.prototype.postMessage = function (this: Worker, ...values: unknown[]) {
      if ((values[0] as { readonly method?: string }).method === first) store ??= this;
      const send = () => Reflect.apply(postMessage, this, values);
      if (this === store) waiting.push(send);
      else send();
    };
    addEventListener('release-store', () => {
      Worker.prototype.postMessage = postMessage;
      for (const send of waiting) send();
    });
  }, firstMethod);
  return () => page.evaluate(() => void dispatchEvent(new Event('release-store')));
}
