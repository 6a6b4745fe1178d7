/** Where a letter of a shown text stands on the page. Behind the text, it is the last one. */
export function letterBox(shown: Element, place: number): DOMRect | null {
  return letterAt(shown, place)?.getBoundingClientRect() ?? null;
}

export function letterAt(shown: Element, place: number): Range | null {
  const texts = document.createTreeWalker(shown, NodeFilter.SHOW_TEXT);
  const letter = new Range();
  let start = 0;
  for (let text = texts.nextNode(); text instanceof Text && start <= place; text = texts.nextNode()) {
    if (text.length === 0) continue;
    const index = Math.min(place - start, text.length - 1);
    letter.setStart(text, index);
    letter.setEnd(text, index + 1);
    start += text.length;
  }
  return letter.collapsed ? null : letter;
}
