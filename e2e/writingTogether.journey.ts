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
  await ann.getByLabel('Task').fill('Dear both.');
  await goBack(ann);
  await refresh(ann);
  await connect(ben, server);
  for (const page of [ann, ben]) await note(page, 'Letter').getByRole('button').tap();

  const text = (page: typeof ann) => page.getByLabel('Task').first();
  const write = async (page: typeof ann, sentence: string) => {
    await text(page).focus();
    await page.keyboard.press('Control+End');
    await page.keyboard.type(sentence);
  };
  await write(ann, ' We had snow.'); // And the caret stays there.
  await expect(text(ben)).toHaveValue('Dear both. We had snow.');
  await write(ben, ' Ben has a new tooth.');
  await ben.getByRole('button', { name: 'Add todo' }).tap();
  await ben.keyboard.type('Tea');
  await expect(ann.getByLabel('Task')).toHaveCount(2); // So his sentence has arrived, too.
  await expect(text(ann)).toHaveValue('Dear both. We had snow.');
  await write(ann, ' See you on Friday!');
  await ann.getByRole('button', { name: 'Back', exact: true }).tap();
  const letter = 'Dear both. We had snow. Ben has a new tooth. See you on Friday!';
  for (const page of [ann, ben]) await expect(text(page)).toHaveValue(letter);

  await ann.getByRole('button', { name: 'Undo' }).tap();
  for (const page of [ann, ben]) await expect(text(page)).toHaveValue('Dear both. We had snow. Ben has a new tooth.');
  await ann.getByRole('button', { name: 'Redo' }).tap();
  for (const page of [ann, ben]) await expect(text(page)).toHaveValue(letter);
  server.end();
});
