import { expect, test } from './test';
import { writeTodos } from './writeTodos';

test.use({ permissions: ['notifications'] });

test('a reminder is kept when the tab is killed right after the tap that saves it', async ({ phone }) => {
  const { page } = phone;
  await writeTodos(page, ['Milk']);
  await page.getByRole('button', { name: 'Set item reminder: Milk' }).tap();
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
