import { afterEach, expect, test, vi } from 'vitest';
import { longTimeout } from './longTimeout';

afterEach(() => vi.useRealTimers());

test('a timer of 60 days fires after 60 days and can be cancelled on the way', () => {
  vi.useFakeTimers();
  const day = 86_400_000;
  const kept = vi.fn();
  const cancelled = vi.fn();
  longTimeout(kept, 60 * day);
  const cancel = longTimeout(cancelled, 60 * day);
  vi.advanceTimersByTime(60 * day - 1);
  expect(kept).not.toHaveBeenCalled();
  cancel();
  vi.advanceTimersByTime(1);
  expect(kept).toHaveBeenCalledOnce();
  expect(cancelled).not.toHaveBeenCalled();
});
