import { placeOfFind } from '../state/placeOfFind';
import { letterAt } from './letterBox';

const name = 'current-find';

/**
 * Of all the finds in sight, this is the one at which the search stands. `number` counts them in the shown text, and is
 * null while it stands elsewhere. Gives the function that takes the mark away.
 */
export function markCurrentFind(shown: Element | null, query: string, number: number | null): (() => void) | undefined {
  if (!shown || number === null || !CSS.highlights) return undefined; // Older browsers have none.
  const find = placeOfFind(shown.textContent, query, number);
  const letters = find && letterAt(shown, find.start);
  const last = find && letterAt(shown, find.end - 1);
  if (!letters || !last) return undefined;
  letters.setEnd(last.endContainer, last.endOffset);
  const mark = new Highlight(letters);
  mark.priority = 1; // It lies over the mark that all finds have.
  CSS.highlights.set(name, mark);
  return () => {
    if (CSS.highlights.get(name) === mark) CSS.highlights.delete(name);
  };
}
