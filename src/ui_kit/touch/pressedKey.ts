/**
 * The key that was pressed; null when the keyboard itself needs it, such as Enter to choose a Japanese word. `isComposing`
 * does not tell: Android has it set at each Enter behind a word, and Safari no longer when a word is chosen.
 */
export function pressedKey({ key, keyCode }: KeyboardEvent): string | null {
  return keyCode === 229 ? null : key;
}
