import fc from 'fast-check';
import { expect, test } from 'vitest';
import { cutIntoPieces } from './cutIntoPieces';

const line = `${'word '.repeat(300)}\n`;
const textOf = (pieces: ReturnType<typeof cutIntoPieces>) => pieces.map(({ text }) => text).join('');

test('a change in a long text leaves all pieces as they are but its own', () => {
  const before = cutIntoPieces(line.repeat(40), []);
  expect(before).toHaveLength(20);
  const place = 10 * line.length + 7;
  for (const typed of ['x', '\n']) {
    const after = cutIntoPieces(`${line.repeat(40).slice(0, place)}${typed}${line.repeat(40).slice(place)}`, before);
    expect(after.filter((piece) => !before.includes(piece))).toHaveLength(1);
  }
});

test('pieces are whole lines and make up the text, whatever was there before', () => {
  const text = fc.array(fc.constantFrom(line, 'a\n', '\n', 'a', 'ab')).map((parts) => parts.join(''));
  fc.assert(
    fc.property(text, text, (before, text) => {
      const pieces = cutIntoPieces(text, cutIntoPieces(before, []));
      expect(textOf(pieces)).toBe(text);
      for (const piece of pieces.slice(0, -1)) expect(piece.text).toMatch(/\n$/);
    }),
  );
});
