import { options } from 'preact';
import { nextPaint } from './nextPaint';

let drawWaiting = () => {};

const wait = (draw: () => void) => {
  drawWaiting = draw;
  void nextPaint().then(draw);
};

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

/** Draws at once what waits for the frame, for those who measure it. */
export function drawNow(): void {
  drawWaiting();
}
