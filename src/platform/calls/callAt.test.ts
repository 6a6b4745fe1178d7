import { afterEach, expect, test, vi } from 'vitest';
import { callAt } from './callAt';

const day = 86_400_000;

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a call in 60 days comes after 60 days and can be cancelled on the way', () => {
  vi.useFakeTimers();
  const kept = vi.fn();
  const cancelled = vi.fn();
  callAt(Date.now() + 60 * day, kept);
  const cancel = callAt(Date.now() + 60 * day, cancelled);
  vi.advanceTimersByTime(60 * day - 1);
  expect(kept).not.toHaveBeenCalled();
  cancel();
  vi.advanceTimersByTime(1);
  expect(kept).toHaveBeenCalledOnce();
  expect(cancelled).not.toHaveBeenCalled();
});

test('a call comes within a minute after a sleep, and not early on a clock that was set back', () => {
  vi.useFakeTimers();
  const work = vi.fn();
  callAt(Date.now() + day, work);
  vi.setSystemTime(Date.now() + 2 * day); // No timer runs meanwhile.
  vi.advanceTimersByTime(60_000);
  expect(work).toHaveBeenCalledOnce();

  const later = vi.fn();
  callAt(Date.now() + 30_000, later);
  vi.setSystemTime(Date.now() - 3_600_000);
  vi.advanceTimersByTime(3_600_000);
  expect(later).not.toHaveBeenCalled();
  vi.advanceTimersByTime(30_000);
  expect(later).toHaveBeenCalledOnce();
});

test('a phone that is taken out just before the moment calls in time', () => {
  vi.useFakeTimers();
  const page = new EventTarget();
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  vi.stubGlobal('removeEventListener', page.removeEventListener.bind(page));
  const work = vi.fn();
  callAt(Date.now() + day, work);
  vi.setSystemTime(Date.now() + day - 10_000); // No timer runs meanwhile.
  page.dispatchEvent(new Event('visibilitychange'));
  vi.advanceTimersByTime(10_000);
  expect(work).toHaveBeenCalledOnce();
  page.dispatchEvent(new Event('visibilitychange'));
  vi.advanceTimersByTime(60_000);
  expect(work).toHaveBeenCalledOnce();
});
