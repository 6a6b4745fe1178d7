/*
 * Types names and messages on a phone, ends the tab in the middle of it, and checks in a newly
 * opened tab what was kept. killAndReopen gives back the page of the new tab, and the steps after
 * it have to use that page, not the one before. The last test ends no tab: two phones that share
 * one FileServer show that a half-typed name survives what arrives from the other. The keyboard
 * writes to whatever has the focus, so a tap on the field, or a wait for its focus, comes before
 * the typing.
 */
import type { Page } from '@playwright/test';
import { FileServer } from './FileServer';
import type { Phone } from './Phone';
import { connect, goBack, note, refresh } from './syncedNotes';
import { expect, test } from './test';
import { untilStill } from './untilStill';

const inputName = 'Type your idea...';

test('a conversation keeps its title and the names of its sides to the last letter', async ({ phone }) => {
  await startChat(phone.page);
  await phone.page.getByRole('button', { name: 'Edit: Untitled chat' }).tap();
  await typeOver(phone.page, 'Trip to Porto');
  // The title was neither confirmed nor left, so it can only come back if it was kept while it was
  // being typed.
  const page = await killAndReopen(phone);
  await page.getByRole('button', { name: /^Trip to Porto/ }).tap();

  await page.getByRole('button', { name: 'Edit: Trip to Porto' }).tap();
  // Leaves the field empty. The tap on another place then ends the edit, and the old title has to
  // stand again.
  await typeOver(page, '');
  await page.getByRole('paragraph').getByText('No messages yet').tap();
  await expect(page.getByRole('button', { name: 'Edit: Trip to Porto' })).toBeVisible();

  await page.getByRole('button', { name: 'Conversation settings' }).tap();
  await page.getByRole('button', { name: 'Edit: Them' }).tap();
  await page.keyboard.type('Anna'); // The usual name is only a hint.
  const again = await killAndReopen(phone);
  await again.getByRole('button', { name: /^Trip to Porto/ }).tap();
  await again.getByRole('button', { name: 'Conversation settings' }).tap();
  await expect(again.getByRole('button', { name: 'Edit: Anna' })).toBeVisible();
});

test('a message that was not sent comes back with its side, its kind and its quote', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  await page.getByRole('textbox', { name: inputName }).tap();
  await page.keyboard.type('Where do we meet?');
  await page.getByRole('button', { name: 'Send' }).tap();
  await page.getByRole('paragraph').getByText('Where do we meet?').tap();
  await page.getByRole('menuitem', { name: 'Quote' }).tap();
  // Quote moves the focus to the field. Waiting for that keeps it from happening in the middle of
  // the next taps.
  await expect(page.getByRole('textbox', { name: inputName })).toBeFocused();
  await page.getByRole('button', { name: 'More' }).tap();
  await page.getByRole('button', { name: 'Me. Switch to Them' }).tap();
  await page.getByRole('button', { name: 'Switch to Task' }).tap();
  await page.getByRole('textbox', { name: 'Add a todo...' }).tap();
  await expect(page.getByRole('button', { name: 'Me. Switch to Them' })).toBeHidden();
  await page.keyboard.type('Buy tickets');

  const reopened = await killAndReopen(phone);
  await reopened.getByRole('button', { name: /^Untitled chat/ }).tap();
  await expect(reopened.getByRole('textbox', { name: 'Add a todo...' })).toHaveValue('Buy tickets');
  // Nothing is set again before sending, so all three must come from the kept draft: 'receiver'
  // shows the side, the checkbox the kind, and the button with the first message the quote.
  await reopened.getByRole('button', { name: 'Send' }).tap();
  const sent = reopened.getByRole('listitem').filter({ hasText: 'Buy tickets' });
  await expect(sent).toHaveAttribute('data-author', 'receiver');
  await expect(sent.getByRole('checkbox')).toBeVisible();
  await expect(sent.getByRole('button', { name: 'Where do we meet?' })).toBeVisible();
});

test('a changed message is kept however it is left, and Undo takes it back', async ({ phone }) => {
  const { page } = phone;
  await startChat(page);
  await page.getByRole('textbox', { name: inputName }).fill('Bread');
  await page.getByRole('button', { name: 'Send' }).tap();
  await page.getByRole('paragraph').getByText('Bread').tap();
  await page.getByRole('menuitem', { name: 'Edit' }).tap();
  await expect(page.getByRole('textbox', { name: 'Edit message' })).toBeFocused();
  // Begins with a space because the caret is expected at the end of 'Bread', which gives 'Bread
  // and milk'.
  await page.keyboard.type(' and milk');
  // Going back confirms nothing, and yet the change has to stay.
  await page.goBack();
  await expect(page.getByRole('paragraph').getByText('Bread and milk')).toBeVisible();
  await page.getByRole('button', { name: 'Undo' }).tap();
  // Without `exact`, 'Bread' would also match 'Bread and milk', and the tap could come before Undo
  // had its effect.
  await page.getByRole('paragraph').getByText('Bread', { exact: true }).tap();
  await page.getByRole('menuitem', { name: 'Edit' }).tap();
  await expect(page.getByRole('textbox', { name: 'Edit message' })).toBeFocused();
  await page.keyboard.type(' and tea');
  const reopened = await killAndReopen(phone);
  await reopened.getByRole('button', { name: /^Untitled chat/ }).tap();
  await expect(reopened.getByRole('paragraph').getByText('Bread and tea')).toBeVisible();
});

test("a group's name is kept to the last letter; one that cannot be gives way to the old one", async ({ phone }) => {
  const { page } = phone;
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').fill('Errands');
  await openGroups(page);
  // The line break presses Enter and so confirms 'Home'. 'Work' is left unconfirmed, and the tab
  // ends while it is still in the field.
  for (const name of ['Home\n', 'Work']) {
    await page.getByRole('button', { name: 'Add group' }).tap();
    await expect(page.getByRole('textbox', { name: 'Enter a group name' })).toBeFocused();
    await page.keyboard.type(name, { delay: 80 }); // Two taps without a name between them would be one.
  }

  const reopened = await killAndReopen(phone);
  await reopened.getByText('Errands').tap();
  await openGroups(reopened);
  const work = reopened.getByRole('button', { name: 'Edit: Work' });
  const field = reopened.getByRole('textbox', { name: 'Enter a group name' });
  // Two names that are refused: an empty one, and 'home', which differs from the existing 'Home'
  // only in its capital. Each round ends with 'Work' back in place, so the next can start from it.
  for (const [name, reason] of [
    ['', 'Enter a group name'],
    ['home', 'Group name already exists'],
  ] as const) {
    await work.tap();
    await typeOver(reopened, name);
    await reopened.keyboard.press('Enter');
    await expect(reopened.getByRole('alert')).toHaveText(reason);
    await expect(field).toBeFocused();
    // Enter left the refused name in the field with its reason. Only this tap outside leaves the
    // field, and then the old name returns.
    await reopened.getByRole('heading', { name: 'Manage groups' }).tap();
    await expect(work).toBeVisible();
  }
});

test('a name stays under the fingers while another phone makes groups, or deletes that one', async ({
  phone,
  otherPhone,
}) => {
  const server = await FileServer.start();
  const [page, other] = [phone.page, otherPhone.page];
  await connect(page, server);
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByLabel('Title').fill('Garage');
  await goBack(page);
  await refresh(page);
  // Comes after the first phone has written the note and refreshed, so that both phones open the
  // same 'Garage'.
  await connect(other, server);
  for (const each of [page, other]) {
    await note(each, 'Garage').getByRole('button').first().tap();
    await openGroups(each);
    await each.getByRole('button', { name: 'Add group' }).tap();
    await expect(each.getByRole('textbox', { name: 'Enter a group name' })).toBeFocused();
  }
  const field = other.getByRole('textbox', { name: 'Enter a group name' });
  await page.keyboard.type('Shelf\n');
  // The name is typed in two halves, with the arrival of 'Shelf' between them. 'Cellar' in the
  // field proves that the new group took away neither the first letters nor the focus.
  await other.keyboard.type('Cel');
  await expect(other.getByRole('button', { name: 'Edit: Shelf' })).toBeVisible();
  await other.keyboard.type('lar');
  await expect(field).toHaveValue('Cellar');
  await other.keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Edit: Cellar' })).toBeVisible();

  await other.getByRole('button', { name: 'Edit: Cellar' }).tap();
  await typeOver(other, 'Wine');
  await page.getByRole('button', { name: 'Delete: Cellar' }).tap();
  // 'Attic' is made after the deletion and serves as a signal: once the other phone shows it, news
  // from this one has arrived while 'Wine' was still being edited.
  await page.getByRole('button', { name: 'Add group' }).tap();
  await page.keyboard.type('Attic\n');
  await expect(other.getByRole('button', { name: 'Edit: Attic' })).toBeVisible();
  // Finishes the name of a group that the first phone has deleted. 'Wine' and ' cellar' make 'Wine
  // cellar', and the group has to appear under that name on the first phone again.
  await other.keyboard.type(' cellar\n');
  await expect(page.getByRole('button', { name: 'Edit: Wine cellar' })).toBeVisible();
  server.end();
});

/**
 * Needs a note that is open or just opening, as the start page with its 'New note' button must go
 * away first.
 */
async function openGroups(page: Page): Promise<void> {
  await expect(page.getByRole('button', { name: 'New note' })).toBeHidden(); // The page below has a menu, too.
  await untilStill(page);
  await page.getByRole('button', { name: 'More', exact: true }).tap();
  await page.getByRole('menuitem', { name: 'Manage groups' }).tap();
}

async function startChat(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Chat', exact: true }).tap();
  await page.getByRole('button', { name: 'New conversation' }).tap();
  await expect(page.getByRole('textbox', { name: inputName })).toBeVisible();
}

/**
 * Works on the field that has the focus. An empty text types nothing, so the field is just
 * cleared.
 */
async function typeOver(page: Page, text: string): Promise<void> {
  await page.keyboard.press('Control+a');
  await page.keyboard.press('Delete');
  await page.keyboard.type(text);
}

/** Ends the tab before a pause makes a change of what was typed. */
async function killAndReopen(phone: Phone): Promise<Page> {
  await phone.letWorkersRun(100);
  await phone.killTab();
  return phone.openTab();
}
