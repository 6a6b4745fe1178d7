/**
 * Where the caret of a field stands, found in the text that is laid out alike just before the field; null while a part of
 * the text is selected.
 */
export function caretBox({ selectionStart, selectionEnd, previousElementSibling: shown }: HTMLTextAreaElement) {
  if (!shown || selectionStart !== selectionEnd) return null;
  const texts = document.createTreeWalker(shown, NodeFilter.SHOW_TEXT);
  let lettersLeft = Math.max(selectionEnd, 1);
  for (let text = texts.nextNode(); text instanceof Text; text = texts.nextNode()) {
    if (lettersLeft <= text.length) {
      const letter = new Range();
      letter.setStart(text, lettersLeft - 1);
      letter.setEnd(text, lettersLeft);
      return letter.getBoundingClientRect();
    }
    lettersLeft -= text.length;
  }
  return null;
}
