import type { Page } from '@playwright/test';

const keyboardHeight = 336;
/** Where it begins on the screen of the journeys. */
export const keyboardTop = 844 - keyboardHeight;

/** Gives the page a keyboard that covers its lower part while a text field has the focus, as on a phone. */
export async function showKeyboard(page: Page): Promise<void> {
  await page.evaluate((height) => {
    const view = window.visualViewport;
    if (!view) throw new Error('This browser has no visual viewport');
    const keyboard = document.createElement('div');
    keyboard.style.cssText = `position: fixed; inset: auto 0 0; z-index: 9999; height: ${height}px; background: #ccd`;
    keyboard.addEventListener('mousedown', (event) => event.preventDefault());
    Object.defineProperty(view, 'height', { get: () => window.innerHeight - (keyboard.isConnected ? height : 0) });
    const follow = () => {
      const isWriting = document.activeElement?.matches('textarea, input:not([type=checkbox])') ?? false;
      if (isWriting === keyboard.isConnected) return;
      if (isWriting) document.documentElement.append(keyboard);
      else keyboard.remove();
      view.dispatchEvent(new Event('resize'));
    };
    for (const change of ['focusin', 'focusout']) document.addEventListener(change, () => setTimeout(follow, 120));
  }, keyboardHeight);
}
