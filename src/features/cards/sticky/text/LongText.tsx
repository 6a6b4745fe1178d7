import { useRef } from 'preact/hooks';
import { cutIntoPieces, type TextPiece } from './cutIntoPieces';

/** Draws anew only the lines around a change; the browser moves the others, which takes it no time. */
export function LongText({ text }: { readonly text: string }) {
  const pieces = useRef<readonly TextPiece[]>([]);
  pieces.current = cutIntoPieces(text, pieces.current);
  return pieces.current.map((piece) => <div key={piece}>{piece.text}</div>);
}
