/*
 * Takes the longest main thread task while words are typed into a long text, in a note of the app
 * and in a bare textarea. Both runs go through the same function and differ only in the address
 * and in how the field is opened, so text, caret and typing are alike.
 */
import type { Locator, Page } from '@playwright/test';
import type { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';
import { MainThread } from './MainThread';

const paragraph = `${'Some words of a long text that goes on and on. '.repeat(10)}\n`;
const longText = paragraph.repeat(200); // 20,000 words.

/** The longest that a page can do nothing else while somebody writes in a long text, with pauses, beside a bare field. */
export async function pausing(phone: BenchPhone): Promise<Figure> {
  const tasks = await compare(
    5,
    () => longestTask(phone, '/#empty', openNote),
    () => longestTask(phone, 'about:blank', openField),
  );
  return { name: 'longest task while writing in a text of 20,000 words', unit: 'ms', ...tasks, bar: '× 2' };
}

function longestTask(phone: BenchPhone, path: string, open: (page: Page) => Promise<Locator>): Promise<number> {
  return phone.measure(path, async (page, devTools) => {
    const field = await open(page);
    await field.focus();
    await page.keyboard.insertText(longText);
    // A paragraph has 471 characters, so 9000 lies in the 20th of 200, and most of the text
    // follows the caret.
    await field.evaluate((input: HTMLTextAreaElement) => input.setSelectionRange(9000, 9000));
    await page.waitForTimeout(2000); // Until it is stored.
    // The watch starts after the big insertion and the wait, which would otherwise outweigh the
    // typing.
    const mainThread = await MainThread.watch(devTools, async () => {
      for (const word of ['with', ' some', ' more', ' in', ' it']) {
        await page.keyboard.type(word, { delay: 60 });
        // Work that is put off until the typing stops falls into this pause and is still watched,
        // after the last word too.
        await page.waitForTimeout(800);
      }
    });
    return mainThread.longestTask;
  });
}

async function openNote(page: Page): Promise<Locator> {
  await page.getByRole('button', { name: 'New note' }).tap();
  return page.getByRole('textbox', { name: 'Task' });
}

async function openField(page: Page): Promise<Locator> {
  await page.setContent('<textarea style="width: 300px; height: 600px; font: 16px/1.4 sans-serif"></textarea>');
  return page.locator('textarea');
}
