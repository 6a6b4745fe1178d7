import type { Page } from '@playwright/test';
import { expect } from './test';

/** The last one comes first in the list. */
export async function writeNotes(page: Page, titles: readonly string[]): Promise<void> {
  for (const title of titles) {
    await page.getByRole('button', { name: 'New note' }).tap();
    const field = page.getByLabel('Title');
    await field.fill(title);
    // The first tap ends writing, the next one leaves the note. None counts while the page still moves into its place.
    await expect(async () => {
      if (await field.count()) await page.getByRole('button', { name: 'Back', exact: true }).tap({ timeout: 1000 });
      await expect(field).toHaveCount(0, { timeout: 500 });
    }).toPass({ intervals: [0] });
    await expect(page.getByRole('listitem').filter({ hasText: title })).toBeVisible();
  }
}
