/**
 * Whether an edit was nothing but the Enter key. Phone keyboards send no such key, or send it like any other text; all
 * leave one line break more, with the caret behind it.
 */
export function isTypedLineBreak(before: string, after: string, caret: number): boolean {
  return after[caret - 1] === '\n' && after.slice(0, caret - 1) + after.slice(caret) === before;
}
