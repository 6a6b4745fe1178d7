import { isLongText, splitAtMatches } from '#ui_kit';

const name = 'long-text-find';
const mostMarks = 10_000; // More of them would keep the reader waiting.

/**
 * A long text is drawn without marks, because elements in it would be laid out for seconds. These lay out nothing. Gives
 * the function that takes them away.
 */
export function markLongText(shown: Element | null, query: string): (() => void) | undefined {
  const content = shown?.textContent ?? '';
  if (!shown || !query || !isLongText(content) || !CSS.highlights) return undefined; // Older browsers have none.
  const texts = document.createTreeWalker(shown, NodeFilter.SHOW_TEXT);
  let text = texts.nextNode() as Text;
  let textStart = 0;
  let start = 0;
  const marks: Range[] = [];
  for (const [index, { length }] of splitAtMatches(content, query).entries()) {
    if (marks.length === mostMarks) break;
    if (index % 2) {
      while (textStart + text.length <= start) {
        textStart += text.length;
        text = texts.nextNode() as Text;
      }
      const mark = new Range();
      mark.setStart(text, start - textStart);
      mark.setEnd(text, start - textStart + length);
      marks.push(mark);
    }
    start += length;
  }
  const shownMarks = CSS.highlights.get(name) ?? new Highlight();
  CSS.highlights.set(name, shownMarks);
  for (const mark of marks) shownMarks.add(mark);
  return () => {
    for (const mark of marks) shownMarks.delete(mark);
  };
}
