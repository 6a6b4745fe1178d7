import type { RefObject } from 'preact';
import { useEffect } from 'preact/hooks';
import { keyboardInset } from '#ui_kit';
import type { NoteSettingsStore } from '../state/NoteSettingsStore';

const settledMillis = 90;
/** No on-screen keyboard takes longer. */
const openingMillis = 700;

/**
 * Makes room for the keyboard when a text gets the focus, before the keyboard says how high it is: so the page moves
 * once, not with every step of its way up.
 */
export function useExpectedKeyboard(page: RefObject<HTMLElement | null>, settings: NoteSettingsStore): void {
  useEffect(() => {
    const element = page.current;
    if (!element) return;
    let timer = 0;
    const expect = (height: number) => element.style.setProperty('--expected-keyboard', `${height}px`);
    const stop = keyboardInset.subscribe((inset) => {
      clearTimeout(timer);
      if (inset <= 0) {
        expect(0);
        return;
      }
      timer = window.setTimeout(() => {
        settings.saveKeyboardHeight(inset);
        expect(0);
      }, settledMillis);
    });
    const onFocus = ({ target }: FocusEvent) => {
      if (keyboardInset.peek() > 0 || !(target as Element).matches('textarea, input[type=search]')) return;
      expect(settings.keyboardHeight);
      clearTimeout(timer);
      timer = window.setTimeout(() => {
        settings.saveKeyboardHeight(0); // Somebody writes with a keyboard of their own.
        expect(0);
      }, openingMillis);
    };
    element.addEventListener('focusin', onFocus);
    return () => {
      clearTimeout(timer);
      stop();
      element.removeEventListener('focusin', onFocus);
    };
  }, []);
}
