import { render } from 'preact';
import { allTexts } from '#l10n/later';
import type { AppLockController } from './AppLockController';
import { LockScreen } from './LockScreen';
import { LockScreenState } from './LockScreenState';
import { keepLockScreen, takeEarlyDigits } from './lockFrame';

/**
 * Hides the whole page behind the lock screen; gives the function that brings it back as it was. A modal dialog lies above
 * all others, and the browser lets nobody reach what is behind it.
 */
export function showLockScreen(controller: AppLockController): () => void {
  document.querySelector('body > .lock-screen')?.remove(); // One that still fades.
  const state = new LockScreenState(controller);
  const bringCaretBack = holdCaret();
  const dialog = document.createElement('dialog');
  dialog.className = 'lock-screen';
  dialog.tabIndex = -1;
  dialog.ariaLabel = allTexts.value.appIsLocked;
  dialog.setAttribute('closedby', 'none');
  const opening = new AbortController();
  const { signal } = opening;
  dialog.addEventListener('cancel', (event) => event.preventDefault(), { signal });
  dialog.addEventListener('close', () => dialog.showModal(), { signal }); // Some browsers close it all the same.
  document.documentElement.dataset.locked = 'true';
  document.body.append(dialog);
  render(<LockScreen state={state} />, dialog);
  dialog.showModal();
  dialog.focus(); // Or the first key would look chosen.
  const digits = takeEarlyDigits();
  if (digits) state.type(digits);
  else if (digits === null && controller.lockout.secondsLeft.peek() === 0) keepLockScreen(dialog);

  return () => {
    opening.abort();
    delete document.documentElement.dataset.locked;
    dialog.close();
    bringCaretBack();
    dialog.inert = true; // It only fades.
    void Promise.allSettled(dialog.getAnimations().map(({ finished }) => finished)).then(() => {
      render(null, dialog);
      dialog.remove();
    });
  };
}

/** The browser brings the focus back, but what was out of the document has lost the place in its text. */
function holdCaret(): () => void {
  const field = document.activeElement;
  if (!(field instanceof HTMLTextAreaElement || field instanceof HTMLInputElement)) return () => {};
  const { selectionStart, selectionEnd } = field;
  return () => {
    if (selectionStart !== null && field === document.activeElement)
      field.setSelectionRange(selectionStart, selectionEnd);
  };
}
