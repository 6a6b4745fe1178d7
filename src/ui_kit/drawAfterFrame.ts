import { options } from 'preact';
import { nextPaint } from './nextPaint';

const wait = (draw: () => void) => void nextPaint().then(draw);

/**
 * Lets the page draw what follows from a change only when the next frame is on the screen. For typing: the field shows
 * the letter by itself, and sooner without all the rest.
 */
export function drawAfterFrame(change: () => void): void {
  options.debounceRendering = wait;
  try {
    change();
  } finally {
    delete options.debounceRendering;
  }
}
