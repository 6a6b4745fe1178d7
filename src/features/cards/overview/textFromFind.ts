import { plainLetters, searchWords } from '#platform';
import { previewText } from './previewText';

/** One line of a text, from shortly before its first find on. */
export function textFromFind(content: string, query: string): string {
  const text = content.trim().replaceAll(/\s+/g, ' ');
  const plain = plainLetters(text);
  const places = searchWords(query).map((word) => plain.indexOf(word));
  const start = Math.min(...places.filter((place) => place >= 0)) - 16;
  return start > 0 && start < text.length ? `…${previewText(text.slice(start))}` : previewText(text);
}
