/**
 * The text without the Enter key that ended an edit; null when the edit was another one. Phone keyboards send no such
 * key, or send it like any other text, some of them together with the word that they correct; all leave one line break
 * more, with the caret behind it.
 */
export function withoutEnter(before: string, after: string, caret: number, isComposing: boolean): string | null {
  if (after[caret - 1] !== '\n') return null;
  const text = after.slice(0, caret - 1) + after.slice(caret);
  const isCorrected = isComposing && text.split('\n').length === before.split('\n').length;
  return text === before || isCorrected ? text : null;
}
