import type { CDPSession, Page } from '@playwright/test';

/**
 * Types as Android's keyboards do: a word stays in composition until a blank or Enter follows, and while it grows no key
 * has a name.
 */
export class AndroidKeyboard {
  private constructor(
    private readonly devTools: CDPSession,
    /** Between two letters. */
    private readonly delay: number,
  ) {}

  static async on(page: Page, { delay = 0 } = {}): Promise<AndroidKeyboard> {
    return new AndroidKeyboard(await page.context().newCDPSession(page), delay);
  }

  /**
   * The last word stays in composition. A line break is the key that the field names "Next", "Done" or "Search"; where one
   * goes on in the same field behind it, `finish('word\n')` has to end the word.
   */
  async type(text: string): Promise<void> {
    for (const [, word = '', end] of text.matchAll(/([^ \n]+)([ \n]?)/g)) {
      await this.compose(word);
      if (end === ' ') await this.finish(`${word} `);
      if (end === '\n') await this.press('Enter', 13, '\r');
    }
  }

  /** Ends the composition with this text in its place, such as a corrected word. */
  async finish(text: string): Promise<void> {
    await this.pressUnnamed(() => this.devTools.send('Input.insertText', { text }));
  }

  async erase(): Promise<void> {
    await this.press('Backspace', 8);
  }

  private async compose(word: string): Promise<void> {
    for (let length = 1; length <= word.length; length++) {
      const composition = { text: word.slice(0, length), selectionStart: length, selectionEnd: length };
      await this.pressUnnamed(() => this.devTools.send('Input.imeSetComposition', composition));
      if (this.delay) await new Promise((resolve) => setTimeout(resolve, this.delay));
    }
  }

  private async pressUnnamed(change: () => Promise<unknown>): Promise<void> {
    const key = { key: 'Unidentified', windowsVirtualKeyCode: 229 };
    await this.devTools.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', ...key });
    await change();
    await this.devTools.send('Input.dispatchKeyEvent', { type: 'keyUp', ...key });
  }

  private async press(name: string, windowsVirtualKeyCode: number, text = ''): Promise<void> {
    const key = { key: name, code: name, windowsVirtualKeyCode };
    await this.devTools.send('Input.dispatchKeyEvent', { type: 'keyDown', text, ...key });
    await this.devTools.send('Input.dispatchKeyEvent', { type: 'keyUp', ...key });
  }
}
