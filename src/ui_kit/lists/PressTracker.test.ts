import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Point, PressTracker } from './PressTracker';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const at = (x: number, y: number): Point => ({ x: 100 + x, y: 100 + y });

test.each([
  ['a finger that moves sideways swipes', 100, at(6, 4), 'swiping'],
  ['one that moves sideways and down is still undecided', 100, at(6, 5), 'waiting'],
  ['nearly 18 px keep the press', 349, at(0, 17.9), 'waiting'],
  ['18 px end it', 349, at(0, 18), 'idle'],
  ['a held row stays until the finger moves', 350, at(5, 5), 'held'],
  ['8 px carry it away', 350, at(0, 8), 'dragging'],
])('%s', (_, milliseconds, to, phase) => {
  const onHoldStart = vi.fn();
  const tracker = new PressTracker(onHoldStart);
  tracker.down(at(0, 0));
  vi.advanceTimersByTime(milliseconds);
  expect(tracker.move(to)).toBe(phase);
  expect(onHoldStart).toHaveBeenCalledTimes(milliseconds < 350 ? 0 : 1);
  vi.advanceTimersByTime(1000);
  if (phase === 'idle' || phase === 'swiping') expect(tracker.phase).toBe(phase);
});
