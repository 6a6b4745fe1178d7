import type { Page } from '@playwright/test';
import { enter, failFiveTimes, lockNote, lockOf, note, passcode, readOut, unlock } from './lockedNote';
import type { Phone } from './Phone';
import { expect, test } from './test';

/** Each leaves the app as somebody would who tries to see the notes without the passcode. */
const waysAtStart: Readonly<Record<string, (page: Page) => Promise<unknown>>> = {
  'a reload': (page) => page.reload(),
  'a link to a note': async (page) => {
    await page.goto('about:blank');
    await page.goto('/#new_note');
  },
  'a shared text': async (page) => {
    await page.goto('about:blank');
    await page.goto('/#share_text=Oat+milk');
  },
  'the Back button': async (page) => {
    await page.goto('about:blank');
    await page.goBack();
  },
  'a cleared storage of small things': async (page) => {
    await page.evaluate(() => localStorage.clear());
    await page.reload();
  },
};

test('every way into the app ends at the lock, and no note is on the page', async ({ phone }) => {
  await lockNote(phone);
  await lookOutForNote(phone);
  for (const [way, go] of Object.entries(waysAtStart)) {
    await test.step(way, async () => {
      await go(phone.page);
      const asked = { 'a link to a note': 'Temporary note', 'a shared text': 'Oat milk' }[way] ?? note;
      await expectLockedStart(phone.page, asked);
    });
  }
});

test('a second tab that takes the notes over ends at the lock, and no note is on the page', async ({ phone }) => {
  await lockNote(phone);
  await lookOutForNote(phone);
  const page = await phone.openTab();
  await page.getByRole('button', { name: 'Use here' }).tap();
  await expectLockedStart(page, note);
});

test.describe('without a network', () => {
  test.use({ serviceWorkers: 'allow' });

  test('a reload ends at the lock, and no note is on the page', async ({ phone }) => {
    await lockNote(phone);
    await lookOutForNote(phone);
    await phone.goOffline();
    await phone.page.reload();
    await expectLockedStart(phone.page, note);
  });
});

/** Notices the note on every page from its first frame on, for however short a time it appears. */
async function lookOutForNote({ context }: Phone): Promise<void> {
  await context.addInitScript((note) => {
    new MutationObserver((_, observer) => {
      if (!document.documentElement.textContent?.includes(note)) return;
      sessionStorage.setItem('seen', 'yes');
      observer.disconnect();
    }).observe(document, { childList: true, subtree: true, characterData: true });
  }, note);
}

async function expectLockedStart(page: Page, asked: string): Promise<void> {
  await expect(lockOf(page)).toBeVisible();
  expect(await page.title()).toBe('Corvelin');
  const noteSeen = () => page.evaluate(() => sessionStorage.getItem('seen'));
  expect(await noteSeen()).toBeNull();
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(note);
  await unlock(page);
  await expect.poll(() => readOut(page)).toContain(asked);
  await expect.poll(noteSeen).toBe('yes');
  await page.evaluate(() => sessionStorage.removeItem('seen'));
}

test('what was open when the user left is hidden at once, and there again afterwards', async ({ phone }) => {
  const { page } = phone;
  await lockNote(phone);
  await page.getByText(note).tap();
  await page.getByRole('button', { name: 'Add idea' }).tap();
  await page.keyboard.type('Half a thou');
  await phone.leaveApp();
  // The system takes its picture for the app switcher right then.
  expect(await page.evaluate(() => document.elementFromPoint(60, 110)?.closest('#app') ?? null)).toBeNull();
  const heard = await readOut(page);
  expect(heard).toContain('Corvelin is locked');
  for (const secret of [note, 'Half a thou']) expect(heard).not.toContain(secret);
  await page.emulateMedia({ media: 'print' });
  expect(await page.evaluate(() => document.body.checkVisibility())).toBe(false);
  await page.emulateMedia({ media: null });

  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await page.goBack();
  await expect(lockOf(page)).toBeVisible();
  await page.keyboard.type(passcode);
  await expect(lockOf(page)).toBeHidden();
  await page.keyboard.type('ght');
  await expect(page.getByRole('textbox', { name: 'Idea' })).toHaveValue('Half a thought');
});

test('a tab that had to give the notes away shows none, and asks again when it gets them back', async ({ phone }) => {
  await lockNote(phone);
  const first = phone.page;
  await phone.leaveApp();
  const second = await phone.openTab();
  await second.getByRole('button', { name: 'Use here' }).tap();
  await unlock(second);
  await expect(second.getByText(note)).toBeVisible();
  await phone.leaveApp();
  await first.bringToFront();
  await expect(lockOf(first)).toHaveCount(0);
  await first.getByRole('button', { name: 'Use here' }).tap();
  await unlock(first);
  await expect(first.getByText(note)).toBeVisible();

  await second.bringToFront();
  await expect(second.getByRole('button', { name: 'Use here' })).toBeVisible();
  await second.goBack();
  await expect(second).toHaveURL('about:blank');
});

test.describe('with a microphone', () => {
  test.use({ permissions: ['microphone'] });

  test('a recording goes on behind the lock', async ({ phone }) => {
    const { page } = phone;
    await lockNote(phone);
    await page.getByRole('button', { name: 'Chat', exact: true }).tap();
    await page.getByRole('button', { name: 'New conversation' }).tap();
    await page.getByRole('button', { name: 'Record Voice' }).tap();
    const recorder = page.getByRole('dialog', { name: 'Record Voice' });
    await expect(recorder).toContainText('Recording 0:01');
    await phone.leaveApp();
    await expect(recorder).toBeHidden();
    await unlock(page);
    await expect(recorder).toContainText(/Recording 0:0[2-9]/);
  });
});

test("the lock lies above the browser's own dialogs, and they stay open", async ({ phone }) => {
  const { page } = phone;
  await lockNote(phone);
  await page.evaluate(() => {
    const dialog = document.createElement('dialog');
    dialog.textContent = 'A question';
    document.querySelector('#app')?.append(dialog);
    dialog.showModal();
  });
  await phone.leaveApp();
  expect(await readOut(page)).not.toContain('A question');
  await expect(page.getByText('A question')).toBeHidden();
  await unlock(page);
  await expect(page.getByText('A question')).toBeVisible();
});

test.describe('with a clock of its own', () => {
  test.use({ time: '2026-03-05T10:00+01:00' });

  test('a short look at another app asks for nothing, a long one or a changed clock does', async ({ phone }) => {
    const { page } = phone;
    await lockNote(phone);
    await phone.leaveApp();
    await expect(lockOf(page)).toBeVisible();
    await phone.letPass(20_000);
    await phone.returnToApp();
    await expect(page.getByText(note)).toBeVisible();
    await phone.leaveApp();
    await phone.letPass(31_000);
    await phone.returnToApp();
    await unlock(page);

    await phone.leaveApp();
    await phone.letPass(10_000);
    await page.clock.setSystemTime('2026-03-05T09:00+01:00');
    await phone.returnToApp();
    await expect(lockOf(page)).toBeVisible();
    await unlock(page);
  });

  test('five wrong passcodes cost half a minute, also after a restart and with the clock set back', async ({
    phone,
  }) => {
    const { page } = phone;
    await lockNote(phone);
    await page.reload();
    await failFiveTimes(page);
    const key = lockOf(page).getByRole('button', { name: '2', exact: true });
    await page.reload();
    await expect(page.getByText(/Try again in \d+s/)).toBeVisible();
    await expect(lockOf(page).getByRole('status')).toHaveAttribute('aria-live', 'off'); // Not every second is read out.
    await expect(key).toBeDisabled();
    await page.clock.setSystemTime('2026-03-04T10:00+01:00');
    await phone.letPass(31_000);
    await expect(key).toBeEnabled();
    await enter(lockOf(page), '999999');
    await expect(page.getByText('Try again in 1m')).toBeVisible();
    await phone.letPass(61_000);
    await expect(lockOf(page).getByRole('status')).toHaveText('');
    await unlock(page);
  });
});

test.describe('with a reminder', () => {
  test.use({ permissions: ['notifications'], time: '2026-03-05T08:00+01:00', serviceWorkers: 'allow' });

  test('its notification tells what is due; what a tap on it opens waits behind the lock', async ({ phone }) => {
    const { page } = phone;
    await lockNote(phone);
    await page.getByText(note).tap();
    await page.getByRole('button', { name: 'Add todo', exact: true }).tap();
    await page.keyboard.insertText('Milk');
    await page.goBack();
    await page.getByRole('button', { name: 'Set item reminder: Milk' }).tap();
    await page.getByRole('button', { name: '1 hr' }).tap();
    await page.getByRole('button', { name: 'Save' }).tap();
    await expect(page.getByRole('button', { name: 'Reminder: Today 09:00: Milk' })).toBeVisible();
    await page.getByRole('button', { name: 'Back', exact: true }).tap();
    const milk = page.getByRole('checkbox', { name: 'Milk' });
    await expect(milk).toBeHidden();

    await phone.leaveApp();
    await phone.letAnHourPass();
    await expect.poll(() => phone.notifications()).toHaveLength(1);
    await phone.tapNotification('Milk');
    await expect.poll(() => phone.notifications()).toHaveLength(0);
    await phone.returnToApp();
    await expect(lockOf(page)).toBeVisible();
    expect(await readOut(page)).not.toContain('Milk');
    await unlock(page);
    await expect(milk).toBeVisible();
  });
});
