import type { Page } from '@playwright/test';
import { messages, startChat, write } from './conversation';
import { FileServer } from './FileServer';
import { Finger } from './Finger';
import { connect, goBack, note, refresh } from './syncedNotes';
import { expect, test } from './test';

test('two who write in one text at once find the sentences of both, and Undo takes back only the own', async ({
  phone: { page: ann },
  otherPhone: { page: ben },
}) => {
  const server = await FileServer.start();
  await connect(ann, server);
  await ann.getByRole('button', { name: 'New note' }).tap();
  await ann.getByLabel('Title').fill('Letter');
  await ann.getByRole('button', { name: 'Add todo' }).tap();
  await ann.getByLabel('Task').fill('Dear both. Love, Rose.');
  await goBack(ann);
  await refresh(ann);
  await connect(ben, server);
  for (const page of [ann, ben]) await note(page, 'Letter').getByRole('button').tap();

  const text = (page: Page) => page.getByLabel('Task').first();
  await text(ann).focus();
  await ann.keyboard.press('Control+Home');
  for (const _ of 'Dear both.') await ann.keyboard.press('ArrowRight'); // There the caret stays.
  await text(ben).focus();
  await ben.keyboard.press('Control+Home');
  await ben.keyboard.type('Hello! ');
  await ben.getByRole('button', { name: 'Add todo' }).tap();
  await ben.keyboard.type('Tea');
  await expect(ann.getByLabel('Task')).toHaveCount(2); // So his first word has arrived, too.
  await ann.keyboard.type(' We had snow.');
  await expect(text(ann)).toHaveValue('Dear both. We had snow. Love, Rose.');
  await ann.getByRole('button', { name: 'Back', exact: true }).tap();
  const letter = 'Hello! Dear both. We had snow. Love, Rose.';
  for (const page of [ann, ben]) await expect(text(page)).toHaveValue(letter);

  await ann.getByRole('button', { name: 'Undo' }).tap();
  await expect(text(ann)).toHaveValue('Hello! Dear both. Love, Rose.');
  await ann.getByRole('button', { name: 'Redo' }).tap();
  await expect(text(ann)).toHaveValue(letter);
  server.end();
});

test("a chat's name and a message get what is typed and what came in meanwhile, even when the app ends first", async ({
  phone,
  otherPhone: { page: ben },
}) => {
  const server = await FileServer.start();
  const openChat = async (page: Page) => {
    await page.getByRole('button', { name: 'Chat', exact: true }).tap();
    await page.getByRole('button', { name: /^Trip .*:\d\d$/ }).tap();
  };
  const edit = async (page: Page, message: string) => {
    await messages(page).getByText(message, { exact: true }).tap();
    await page.getByRole('menuitem', { name: 'Edit' }).tap();
    await expect(page.getByRole('textbox', { name: 'Edit message' })).toBeFocused();
  };
  const send = async (page: Page, message: string) => {
    await write(page, message);
    await page.getByRole('button', { name: 'Send' }).tap();
  };
  const rename = async (page: Page, name: string) => {
    await page.getByRole('button', { name: /^Edit: / }).tap();
    await page.keyboard.type(name);
  };
  await startChat(phone.page);
  await rename(phone.page, 'Trip\n');
  await send(phone.page, 'Tent');
  await phone.page.goBack();
  await connect(phone.page, server);
  await connect(ben, server);
  await openChat(phone.page);
  await openChat(ben);

  await edit(phone.page, 'Tent');
  await edit(ben, 'Tent');
  await ben.keyboard.type(' for two');
  await ben.getByRole('button', { name: 'Save' }).tap();
  await rename(ben, ' to Porto');
  await expect(messages(phone.page)).toHaveText('Tent for two');
  await phone.page.keyboard.press('Control+Home');
  await phone.page.keyboard.type('Green ');
  await phone.letWorkersRun(100);
  await phone.killTab();
  const ann = await phone.openTab();
  await openChat(ann);
  await expect(messages(ann)).toHaveText('Green Tent for two');

  await ann.getByRole('button', { name: 'Edit: Trip' }).tap();
  await ann.keyboard.press('Control+Home');
  await ann.keyboard.type('Our \n');
  await send(ann, 'Stove');
  await expect(messages(ben)).toHaveText(['Green Tent for two', 'Stove']); // So the name has arrived, too.
  await ben.keyboard.press('Enter');
  await expect(ben.getByRole('button', { name: 'Edit: Our Trip to Porto' })).toBeVisible();
  server.end();
});

test('a new note comes to others with its first word, and stays where somebody fills it after it was emptied', async ({
  phone: { page: ann },
  otherPhone: { page: ben },
}) => {
  const server = await FileServer.start();
  for (const page of [ann, ben]) await connect(page, server);
  const notes = ben.getByRole('list', { name: 'Notes' }).getByRole('listitem');
  await ann.getByRole('button', { name: 'New note' }).tap();
  await ann.getByRole('button', { name: 'Add todo' }).tap();
  await refresh(ben);
  await expect(notes).toHaveCount(0);
  await ann.keyboard.type('Tea');
  await expect(notes).toContainText('Tea');
  await ann.getByLabel('Task').fill('');
  await ann.getByLabel('Title').tap();
  await expect(notes).toContainText('Tap to open and add content');

  await notes.getByRole('button').tap();
  await ben.getByLabel('Title').fill('Bread rolls');
  await goBack(ann);
  await goBack(ben);
  await refresh(ann, async () => {
    await refresh(ben);
    await expect(note(ann, 'Bread rolls')).toBeVisible(); // In the place of the picture that her finger pulls.
  });
  await expect(note(ben, 'Bread rolls')).toBeVisible();
  server.end();
});

test('who has the caret in an entry that the other moves away writes on in it, and leaves it where it is now', async ({
  phone: { page: ann },
  otherPhone: { page: ben },
}) => {
  const server = await FileServer.start();
  const write = async (title: string, ...entries: string[]) => {
    await ann.getByRole('button', { name: 'New note' }).tap();
    await ann.getByLabel('Title').fill(title);
    await ann.getByRole('button', { name: 'Add todo' }).tap();
    await ann.keyboard.type(entries.join('\n'));
    await goBack(ann);
  };
  await write('Kitchen', 'Cups');
  await write('Letter', 'Tea', 'Bread');
  await connect(ann, server);
  await connect(ben, server);
  for (const page of [ann, ben]) await note(page, 'Letter').getByRole('button').tap();
  await ben.getByLabel('Task').first().tap();
  await expect(ben.getByLabel('Task').first()).toBeFocused();

  await ann.getByRole('button', { name: 'More: Tea' }).tap();
  await ann.getByRole('button', { name: 'Move to another note' }).tap();
  await ann.getByRole('dialog', { name: 'Move to another note' }).getByText('Kitchen').tap();
  await ann.getByLabel('Title').fill('Letter to Tom');
  await expect(ben.getByLabel('Title')).toHaveValue('Letter to Tom'); // So the move has arrived, too.
  await ben.keyboard.press('End');
  await ben.keyboard.type(', green');
  await expect(ben.getByLabel('Task').first()).toHaveValue('Tea, green');
  await goBack(ann);
  await expect(note(ann, 'Kitchen')).toContainText('Tea, green');

  await ben.getByLabel('Task').last().tap();
  await expect(ben.getByLabel('Task')).toHaveCount(1);
  await expect(ben.getByLabel('Task')).toBeFocused();
  await expect(ben.getByLabel('Task')).toHaveValue('Bread');
  await goBack(ben);
  await expect(note(ben, 'Kitchen')).toContainText('Tea, green');
  server.end();
});

test('a conversation that the other deletes stays open while a message is written, which brings it back', async ({
  phone: { page: ann },
  otherPhone: { page: ben },
}) => {
  const server = await FileServer.start();
  await startChat(ann);
  await write(ann, 'Tent');
  await ann.getByRole('button', { name: 'Send' }).tap();
  await ann.goBack();
  for (const page of [ann, ben]) {
    await connect(page, server);
    await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  }
  const chat = (page: Page) => page.getByRole('button', { name: /^Untitled chat/ });
  const deleteChat = async () => {
    const finger = await Finger.on(ann);
    await finger.press(chat(ann));
    await finger.move(-60, 0);
    await finger.lift();
    await ann.getByRole('button', { name: 'Delete' }).tap();
    await ann.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap();
    await expect(chat(ann)).toHaveCount(0);
  };
  await chat(ben).tap();
  await write(ben, 'Call');
  await deleteChat();
  await expect(async () => {
    await ben.keyboard.type('!'); // Until the deletion has arrived, a letter changes nothing.
    await expect(chat(ann)).toBeVisible({ timeout: 3000 });
  }).toPass();
  await ben.getByRole('button', { name: 'Send' }).tap();
  await expect(messages(ben)).toHaveText(['Tent', /^Call!+$/]);
  await expect(chat(ann)).toContainText('Call!');

  await deleteChat();
  await expect(ben.getByText('No conversations yet')).toBeVisible(); // Nothing is being written.
  server.end();
});

test('a note that the other takes out of the trash can no longer be deleted for ever on its open page', async ({
  phone: { page: ann },
  otherPhone: { page: ben },
}) => {
  const server = await FileServer.start();
  const openTrash = async (page: Page) => {
    await page.getByRole('button', { name: 'More', exact: true }).tap();
    await page.getByRole('menuitem', { name: 'Trash' }).tap();
    await page.getByRole('button', { name: 'Letter' }).tap();
  };
  await connect(ann, server);
  await ann.getByRole('button', { name: 'New note' }).tap();
  await ann.getByLabel('Title').fill('Letter');
  await goBack(ann);
  const finger = await Finger.on(ann);
  await finger.hold(note(ann, 'Letter'));
  await finger.lift();
  await ann.getByRole('button', { name: 'Delete' }).tap();
  await ann.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap();
  await expect(note(ann, 'Letter')).toHaveCount(0);
  await refresh(ann);
  await connect(ben, server);
  for (const page of [ann, ben]) await openTrash(page);

  await ann.getByRole('button', { name: 'Delete permanently' }).tap();
  await expect(ann.getByRole('alertdialog')).toBeVisible();
  await ben.getByRole('button', { name: 'Restore' }).tap();
  await ben.getByRole('alertdialog').getByRole('button', { name: 'Restore' }).tap();
  await expect(ann.getByText('Trash is empty')).toBeVisible();
  await expect(ann.getByRole('alertdialog')).toHaveCount(0);
  await expect(ann.getByRole('button', { name: 'Delete permanently' })).toHaveCount(0);
  await ann.getByRole('button', { name: 'Back', exact: true }).tap();
  await expect(note(ann, 'Letter')).toBeVisible();
  server.end();
});
