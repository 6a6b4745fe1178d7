import { plainLetters, searchWords } from '#platform';
import { previewText } from './previewText';

/** One line of a text, from shortly before its first find on. It begins with a whole word where words have gaps. */
export function textFromFind(content: string, query: string): string {
  const text = content.trim().replaceAll(/\s+/g, ' ');
  const plain = plainLetters(text);
  const places = searchWords(query).map((word) => plain.indexOf(word));
  const find = Math.min(...places.filter((place) => place >= 0));
  const earliest = find - 16;
  if (earliest <= 0 || earliest >= text.length) return previewText(text);
  const gap = text.indexOf(' ', earliest - 1);
  const start = gap >= 0 && gap < find ? gap + 1 : earliest;
  return `…${previewText(text.slice(start))}`;
}
