import { messages, startChat, write } from './conversation';
import { lockNote, unlock } from './lockedNote';
import type { Phone } from './Phone';
import { attached, takePhotos } from './photos';
import { expect, test } from './test';

test.use({ time: '2026-03-05T10:00+01:00', permissions: ['camera', 'microphone'] });

/** What "Save page" in the browser's menu would write. */
async function savePage({ context, page }: Phone): Promise<string> {
  const devTools = await context.newCDPSession(page);
  const { data } = await devTools.send('Page.captureSnapshot');
  return data.replaceAll('=\r\n', '');
}

test('a saved copy of the locked page has no word of the notes, and unlocking leads to where the user was', async ({
  phone,
}) => {
  const { page } = phone;
  await lockNote(phone);
  await startChat(page);
  for (let number = 1; number <= 20; number++) {
    await write(page, `Whisper ${number}\n`.repeat(3).trim());
    await page.getByRole('button', { name: 'Send' }).tap();
  }
  const read = messages(page).filter({ hasText: 'Whisper 9' });
  await read.evaluate((message) => message.scrollIntoView({ block: 'center' }));
  await write(page, 'Half a thou');
  const before = await read.boundingBox();
  expect(await savePage(phone)).toContain('Whisper');

  await phone.leaveApp();
  await phone.letPass(31_000);
  for (const step of [() => {}, () => phone.returnToApp()]) {
    await step();
    expect(await savePage(phone)).not.toMatch(/Whisper|thou|Secret/);
  }
  await unlock(page);
  expect(await read.boundingBox()).toEqual(before);
  await page.keyboard.type('ght');
  await expect(page.getByRole('textbox', { name: 'Type your idea...' })).toHaveValue('Half a thought');
});

test('a photo that is chosen while the app locks arrives, and the camera shows its picture again', async ({
  phone,
}) => {
  const { page } = phone;
  await lockNote(phone);
  const photos = await takePhotos(page, 1);
  await page.getByRole('button', { name: 'New note' }).tap();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Photos', exact: true }).tap();
  const picker = await chooser;
  await phone.leaveApp();
  await phone.letPass(31_000);
  await phone.returnToApp();
  await picker.setFiles([...photos]);
  await unlock(page);
  await expect(attached(page)).toHaveCount(1);

  await page.getByRole('button', { name: 'Camera', exact: true }).tap();
  const preview = page.locator('.camera-preview video');
  const timeShown = () => preview.evaluate((video: HTMLVideoElement) => video.currentTime);
  await expect.poll(timeShown).toBeGreaterThan(0);
  await phone.leaveApp();
  await phone.letPass(31_000);
  await phone.returnToApp();
  await unlock(page);
  const before = await timeShown();
  await expect.poll(timeShown).toBeGreaterThan(before);
});
