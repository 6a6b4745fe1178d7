import { useEffect, useReducer, useRef } from 'preact/hooks';
import { isLongText } from '#ui_kit';

const pauseMillis = 400;

/**
 * What is drawn of a text while it is being typed. To lay out a long one takes the browser longer than a letter may, so
 * that waits for a pause or a new line; the field over it shows each letter by itself.
 */
export function useCalmText(text: string): string {
  const drawn = useRef(text);
  const [, drawAgain] = useReducer((times: number) => times + 1, 0);
  const isCalm = isLongText(text) && isLongText(drawn.current) && countLines(text) === countLines(drawn.current);
  if (!isCalm) drawn.current = text;
  useEffect(() => {
    if (drawn.current === text) return;
    const timer = setTimeout(() => {
      drawn.current = text;
      drawAgain(undefined);
    }, pauseMillis);
    return () => clearTimeout(timer);
  }, [text]);
  return drawn.current;
}

function countLines(text: string): number {
  return text.split('\n').length;
}
