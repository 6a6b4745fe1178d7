import type { Page } from '@playwright/test';
import { FileServer } from './FileServer';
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
