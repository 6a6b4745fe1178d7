import { hasWords, plainLetters } from '#platform';
import type { EmojiCategory } from './loadEmoji';

/** Those that have all words. Where words only begin so they come first: whoever types "cat" wants no "intoxicated" one. */
export function findEmoji(categories: readonly EmojiCategory[], words: readonly string[]): EmojiCategory {
  const found = categories
    .flat()
    .map((emoji) => ({ emoji, text: plainLetters(` ${emoji[1]} ${emoji[2]}`) }))
    .filter(({ text }) => hasWords(text, words));
  const beginsSo = ({ text }: (typeof found)[number]) => words.every((word) => text.includes(` ${word}`));
  return [...found.filter(beginsSo), ...found.filter((one) => !beginsSo(one))].map(({ emoji }) => emoji);
}
