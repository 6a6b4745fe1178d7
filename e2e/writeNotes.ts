import type { Page } from '@playwright/test';
import { expect } from './test';

/** The last one comes first in the list. */
export async function writeNotes(page: Page, titles: readonly string[]): Promise<void> {
  for (const title of titles) {
    await page.getByRole('button', { name: 'New note' }).tap();
    await page.getByLabel('Title').fill(title);
    await page.getByRole('button', { name: 'Back', exact: true }).tap(); // Ends writing,
    await page.getByRole('button', { name: 'Back', exact: true }).tap(); // and leaves the note.
    await expect(page.getByLabel('Title')).toHaveCount(0);
    await expect(page.getByRole('listitem').filter({ hasText: title })).toBeVisible();
  }
}
