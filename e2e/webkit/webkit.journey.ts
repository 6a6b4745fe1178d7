import { FileServer } from '../FileServer';
import { expect, test } from './test';
import type { WebKitPhone } from './WebKitPhone';

/** How many pictures of notes and conversations are drawn. */
const pictures = (phone: WebKitPhone) =>
  phone.run(() => {
    const shown = document.querySelectorAll<HTMLImageElement>('[data-top] img');
    return [...shown].filter((image) => image.naturalWidth > 0).length;
  });

/** A note with a photo, which is stored in the end. */
async function writeTrip(phone: WebKitPhone): Promise<void> {
  await phone.tap('New note');
  await phone.tap('Title');
  await phone.write('Trip');
  await phone.choose('Photos', 'docs/overview.webp');
  await expect.poll(() => pictures(phone)).toBe(1);
  await phone.tap('Back'); // Ends writing,
  await phone.tap('Back'); // and leaves the note.
  await phone.sees('Trip 1 attachment');
}

for (const isOld of [false, true]) {
  test.describe(isOld ? 'an iPhone of two years ago' : 'an iPhone', () => {
    test.use({ isOld });

    test('a new user goes through the welcome, writes, ticks, and finds it again', async ({ phone }) => {
      await phone.tap('Next');
      await phone.tap('Next');
      await phone.tap('Get started');
      await phone.sees('Getting Started');
      await phone.tap('New note');
      await phone.tap('Title');
      await phone.write('Shopping\nMilk\nBread');
      await phone.tap('Milk');
      await phone.tap('Back');
      await phone.tap('Back');
      await phone.sees('Shopping Bread'); // What is done is left out there.
      await phone.reload();
      await phone.tap(/^Shopping Bread/);
      await phone.sees('Milk');
    });

    test('photos and voice messages are there after a restart', async ({ phone }) => {
      await phone.tap('Skip');
      await writeTrip(phone);
      await phone.tap('Chat');
      await phone.tap('New conversation');
      await phone.tap('More', { within: 'footer' });
      await phone.choose('Photos', 'docs/overview.webp');
      await expect.poll(() => pictures(phone)).toBe(1);
      await phone.tap('Record Voice');
      await phone.sees('Recording 0:02');
      await phone.tap('Stop & Send');
      await phone.tap('Back');
      await phone.sees(/Untitled chat.{0,9}Voice/); // Before it is stored, the list does not know it.
      await phone.reload();
      await phone.tap('Chat');
      await phone.tap(/^Untitled chat/);
      await expect.poll(() => pictures(phone)).toBe(1);
      await phone.tap(/^Voice, /);
      const playing = () => phone.run(() => document.querySelector('[data-top] [aria-pressed=true]')?.ariaLabel);
      await expect.poll(playing, { intervals: [50] }).toMatch(/^Voice/);
    });
  });
}

test('who shakes the phone again and again takes back all that was written', async ({ phone }) => {
  await phone.tap('Skip');
  await phone.tap('New note');
  await phone.tap('Title');
  await phone.write('Shopping\nMilk\nBread\nButter');
  const texts = () => phone.run(() => [...document.querySelectorAll('textarea')].map((field) => field.value));
  await expect.poll(texts).toEqual(['Shopping', 'Milk', 'Bread', 'Butter']);
  const shake = () => {
    document.execCommand('undo');
    return new Promise((resolve) => setTimeout(resolve)); // No hand is faster than what the app does after each.
  };
  for (let left = 8; left > 0; left--) await phone.run(shake);
  await expect.poll(async () => (await texts()).join('')).toBe('');
});

test('settings that do not fit on the screen can be scrolled to their end', async ({ phone }) => {
  await phone.tap('Skip');
  await phone.tap('Settings');
  await phone.tap(/^Display & Behavior/);
  await phone.tap('Liquid Glass');
  await phone.tap('Lively');
});

test('the schedule tells beside a title what rings', async ({ phone }) => {
  await phone.tap('Skip');
  await phone.tap('New note');
  await phone.write('Call Anna');
  await phone.tap('Back');
  await phone.tap('Set reminder');
  await phone.tap('Save');
  await phone.tap('Back');
  await phone.tap('Schedule');
  await phone.sees('Note reminder');
  const middles = await phone.run(() => {
    const row = [...document.querySelectorAll('button')].find((button) => button.textContent.includes('Note reminder'));
    const words = row ? document.createTreeWalker(row, NodeFilter.SHOW_TEXT) : null;
    const found: number[] = [];
    while (words?.nextNode()) {
      const range = document.createRange();
      range.selectNode(words.currentNode);
      const { y, height } = range.getBoundingClientRect();
      found.push(y + height / 2);
    }
    return found;
  });
  const [kind = 0, title = 99] = middles;
  expect(Math.abs(kind - title)).toBeLessThan(5);
});

test('an exported backup and a snapshot bring back what was there', async ({ phone }) => {
  await phone.tap('Skip');
  await phone.tap('Settings');
  await phone.tap(/^Local snapshots/);
  await phone.sees('1 kept'); // The app makes the first one by itself.
  await phone.tap('Create now');
  await phone.sees('Local snapshot created: 5 notes');
  await phone.goBack();
  await phone.tap('Notes');
  await writeTrip(phone);

  await phone.tap('Settings');
  await phone.tap(/^Backup & export/);
  await phone.tap(/^Export backup/);
  await phone.tap('Save locally');
  const backup = await phone.savedFile();
  await phone.tap('Clear all local data');
  await phone.tap('Delete');
  await phone.tap('OK');
  await phone.choose('Restore backup', backup);
  await phone.tap(/^Overwrite import/);
  await phone.sees('Restored: 6 notes');
  await phone.tap('OK');
  await phone.tap('Notes');
  await phone.tap(/^Trip/);
  await expect.poll(() => pictures(phone)).toBe(1);
  await phone.tap('Back');

  await phone.tap('Settings');
  await phone.tap(/^Local snapshots/);
  await phone.tap(/^Restore snapshots/);
  await phone.tap(/5 notes/);
  await phone.tap(/^Restore Replace/);
  await phone.sees('Restored: 5 notes');
});

/** Goes on in the settings. */
async function connect(phone: WebKitPhone, server: FileServer): Promise<void> {
  await phone.tap('Skip');
  await phone.tap('Settings');
  await phone.tap(/^Sync Not set up/);
  for (const [field, text] of [
    ['WebDAV URL', server.address],
    ['Username', 'anna'],
    ['Password', server.password],
  ] as const) {
    await phone.tap(field);
    await phone.write(text);
  }
  await phone.tap('Save');
  await phone.sees(/Synced · \d/);
}

test('two phones show the same notes', async ({ phone, otherPhone }) => {
  const server = await FileServer.start();
  for (const each of [phone, otherPhone]) {
    await connect(each, server);
    await each.tap('Notes');
  }
  await writeTrip(phone);
  await otherPhone.tap(/^Trip/);
  await expect.poll(() => pictures(otherPhone)).toBe(1);
  server.end();
});

test('what helps to find out why synchronisation fails can be copied', async ({ phone }) => {
  const server = await FileServer.start();
  await connect(phone, server);
  server.refusesLogin = true;
  await phone.tap(/^Sync Synced/);
  await phone.tap(/^Sync now/);
  await phone.tap('Copy diagnostics');
  await phone.sees('Sync diagnostics copied');
  server.end();
});
