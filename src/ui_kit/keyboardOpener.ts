/** What has the focus before a page opens, and whether the user can see that, as people with a keyboard do. */
export interface FocusBefore {
  readonly element: Element | null;
  readonly isVisible: boolean;
}

let early: FocusBefore | null = null;

/**
 * Opens the keyboard within the tap that asks for something to write in. Phones refuse it later, when the field itself
 * is there at last; from this unseen one it passes on. Gives the function that ends the waiting.
 */
export function openKeyboardEarly(): () => void {
  if (!('document' in globalThis)) return () => {};
  early = focusNow();
  const field = document.createElement('textarea');
  field.ariaHidden = 'true';
  field.tabIndex = -1;
  // Letters of this size keep the browser from zooming in.
  field.style.cssText = 'position: fixed; inset: 0 auto auto 0; inline-size: 1px; opacity: 0; font-size: 16px';
  const end = ({ relatedTarget: next }: FocusEvent) => {
    early = null;
    queueMicrotask(async () => {
      field.remove();
      if (next !== document.activeElement) return;
      for (const [index, line] of field.value.split('\n').entries()) {
        if (index > 0) document.execCommand('insertLineBreak');
        await null; // Enter may lead to another field.
        if (line) document.execCommand('insertText', false, line); // As if it were typed there.
      }
    });
  };
  field.addEventListener('blur', end, { once: true });
  document.body.append(field);
  field.focus({ preventScroll: true });
  return () => field.blur();
}

/** A page that opens now does not take the focus: a field in it is about to. */
export function isKeyboardWaiting(): boolean {
  return early !== null;
}

/** Where the focus goes back to when the page that opens now is closed. */
export function focusNow(): FocusBefore {
  const element = document.activeElement;
  return early ?? { element, isVisible: element?.matches(':focus-visible') ?? false };
}
