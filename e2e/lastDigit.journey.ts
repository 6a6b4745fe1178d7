import { Finger } from './Finger';
import { enter, lockNote, lockOf, note, passcode } from './lockedNote';
import { expect, test } from './test';

test('a finger that rests on the last digit presses nothing behind the lock', async ({ phone }) => {
  const { page } = phone;
  await lockNote(phone);
  await page.getByRole('button', { name: 'Settings', exact: true }).tap();
  await page.locator('.settings-page').evaluate((settings) => settings.scrollTo(0, 0)); // A row lies below that digit.
  await phone.leaveApp();
  const last = lockOf(page).getByRole('button', { name: passcode.slice(-1), exact: true });
  await enter(lockOf(page), passcode.slice(0, -1));
  const { x = 0, y = 0, width = 0, height = 0 } = (await last.boundingBox()) ?? {};
  const finger = await Finger.on(page);
  await finger.press(last);
  await expect(lockOf(page)).toBeHidden();
  const place = { left: x + width / 2, top: y + height / 2 };
  const below = await page.evaluate(({ left, top }) => {
    return document.elementFromPoint(left, top)?.closest('button')?.textContent;
  }, place);
  expect(below).toBeTruthy();
  await finger.lift();
  await page.getByRole('button', { name: 'Notes', exact: true }).tap(); // Out of reach below a page or sheet.
  await expect(page.getByText(note)).toBeVisible();
});

test('a finger that still rests on the last digit when the notes appear opens none of them', async ({ phone }) => {
  const { page } = phone;
  await lockNote(phone);
  await page.reload();
  await enter(lockOf(page), passcode.slice(0, -1));
  await page.evaluate((title) => {
    const observer = new MutationObserver(() => {
      const below = [...document.querySelectorAll<HTMLElement>('.navigator [role=button], .navigator button')];
      const card = below.find(({ textContent }) => textContent.includes(title));
      if (!card) return;
      observer.disconnect();
      card.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1 })); // Lifted right now.
    });
    observer.observe(document, { childList: true, subtree: true });
  }, note);
  await enter(lockOf(page), passcode.slice(-1));
  await expect(lockOf(page)).toBeHidden();
  await page.getByRole('button', { name: 'Settings', exact: true }).tap(); // Out of reach below an open note.
  await expect(page.getByRole('button', { name: /^App Lock/ })).toBeVisible();
});
