/** Some whole lines of a text. */
export interface TextPiece {
  readonly text: string;
}

/** 2,000 letters, and the rest of their last line. */
const pieceOfText = /[\s\S]{1,2000}[^\n]*\n?/g;

/** Keeps the pieces of before in front of a change and behind it. */
export function cutIntoPieces(text: string, before: readonly TextPiece[]): readonly TextPiece[] {
  const endsLine = (end: number) => end === 0 || end === text.length || text[end - 1] === '\n';
  let [start, first] = [0, 0];
  for (let piece = before[first]; piece && text.startsWith(piece.text, start); piece = before[++first]) {
    if (!endsLine(start + piece.text.length)) break;
    start += piece.text.length;
  }
  let [end, last] = [text.length, before.length];
  for (let piece = before[last - 1]; piece && last > first; piece = before[--last - 1]) {
    const from = end - piece.text.length;
    if (from < start || !endsLine(from) || !text.startsWith(piece.text, from)) break;
    end = from;
  }
  const changed = text.slice(start, end).match(pieceOfText) ?? [];
  return [...before.slice(0, first), ...changed.map((text) => ({ text })), ...before.slice(last)];
}
