import { expect, test } from './test';
import { writeTodos } from './writeTodos';

test('at a desk, keys undo and scroll wherever the focus is, and a dropped file leaves the app open', async ({
  phone: { page },
}) => {
  await writeTodos(page, ['Bread', 'Milk']);
  const redo = page.getByRole('button', { name: 'Redo' });
  await expect(redo).toBeDisabled();
  await page.keyboard.press('Control+z');
  await expect(redo).toBeEnabled();
  await page.keyboard.press('Control+y');
  await expect(redo).toBeDisabled();

  await page.keyboard.press('Escape');
  await page.setViewportSize({ width: 390, height: 500 });
  await page.getByRole('button', { name: 'Settings' }).click();
  const farRow = page.getByRole('button', { name: 'Rate & Review' });
  await expect(farRow).not.toBeInViewport();
  await page.keyboard.press('PageDown');
  await expect(farRow).toBeInViewport();

  const isRefused = await page.evaluate(() => {
    const dataTransfer = new DataTransfer();
    dataTransfer.items.add(new File(['Lease'], 'lease.txt'));
    return !document.body.dispatchEvent(new DragEvent('drop', { bubbles: true, cancelable: true, dataTransfer }));
  });
  expect(isRefused).toBe(true);
});
