/** Whatever opens now would take the keyboard away in the middle of a word. */
export function isWriting(): boolean {
  return document.activeElement?.matches('textarea, input:not([type=checkbox], [type=range])') ?? false;
}
