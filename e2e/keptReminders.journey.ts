import type { Page } from '@playwright/test';
import { expect, test } from './test';
import { writeTodos } from './writeTodos';

test.use({ permissions: ['notifications'] });

async function addCalendar(page: Page): Promise<void> {
  const tap = (name: string) => page.getByRole('button', { name }).tap();
  await tap('Sync calendar');
  await tap('Not now'); // It offers a server, once.
  await page.getByRole('button', { name: 'Sync calendar', pressed: false }).tap();
}

for (const [name, prepare] of [
  ['a reminder', async () => {}],
  ['a reminder with a calendar event', addCalendar],
] as const) {
  test(`${name} is kept when the tab is killed right after the tap that saves it`, async ({ phone }) => {
    const { page } = phone;
    await writeTodos(page, ['Milk']);
    await page.getByRole('button', { name: 'Set item reminder: Milk' }).tap();
    await prepare(page);
    await page.getByRole('button', { name: '1 wk' }).tap();
    await page.getByRole('button', { name: 'Save' }).evaluate((save: HTMLElement) => {
      save.click();
      setTimeout(() => {
        Worker.prototype.postMessage = () => {}; // What the page has not sent by now is lost, however fast the machine is.
      });
    });
    await phone.letWorkersRun(100);
    await phone.killTab();
    const reopened = await phone.openTab();
    await reopened.getByText('Milk').first().tap();
    await expect(reopened.getByRole('button', { name: /^Reminder: .+: Milk$/ })).toBeVisible();
  });
}
