import { isWriting } from './isWriting';

/** For `onMouseDown` of a page: a tap on a button must not take the focus from the text that is being written, or the keyboard would jump. */
export function keepKeyboard(event: MouseEvent): void {
  const target = event.target as Element;
  if (isWriting() && !target.closest('input:not([type=checkbox]), textarea, a')) event.preventDefault();
}
