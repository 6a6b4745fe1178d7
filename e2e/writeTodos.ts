import type { Page } from '@playwright/test';
import { expect } from './test';

/** Into a new note, which stays open. */
export async function writeTodos(page: Page, texts: readonly string[]): Promise<void> {
  await page.getByRole('button', { name: 'New note' }).tap();
  await page.getByRole('button', { name: 'Add todo', exact: true }).tap();
  for (const text of texts) {
    await page.keyboard.insertText(text);
    await page.keyboard.press('Enter');
  }
  await expect(page.getByRole('checkbox')).toHaveCount(texts.length + 1);
  await page.goBack(); // Ends writing; the blank line goes.
  await expect(page.getByRole('checkbox')).toHaveCount(texts.length);
}
