import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { newCardMessage } from '#features/cards/core';
import { TickedItems } from './TickedItems';

const now = { micros: 0, isUtc: false };
const todo = (id: string) => newCardMessage({ threadId: 'card', id, type: 'todo' }, now);
const ticked = (id: string) => ({ ...todo(id), isCompleted: true });

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('ticked items stand still until the taps pause for a second, and leave together', () => {
  const onLeft = vi.fn();
  const items = new TickedItems(onLeft);
  const keptOnes = () => ['a', 'b', 'c'].filter((id) => items.isKept(id));
  for (const id of ['a', 'b', 'c']) {
    items.keep(todo(id));
    vi.advanceTimersByTime(900);
  }
  expect(keptOnes()).toEqual(['a', 'b', 'c']);
  expect(items.placed(ticked('a')).isCompleted).toBe(false);
  expect(items.isLeaving(ticked('a'))).toBe(false);
  vi.advanceTimersByTime(100);
  expect(items.isLeaving(ticked('a'))).toBe(true);
  vi.advanceTimersByTime(300);
  expect(keptOnes()).toEqual([]);
  expect(onLeft).toHaveBeenCalledOnce();
});

test('two taps within 300 ms are one; later ones open the item again, which then has nowhere to go', () => {
  const items = new TickedItems();
  expect(items.keep(todo('a'))).toBe(true);
  vi.advanceTimersByTime(299);
  expect(items.keep(ticked('a'))).toBe(false);
  vi.advanceTimersByTime(1);
  expect(items.keep(ticked('a'))).toBe(true);
  vi.advanceTimersByTime(1000);
  expect(items.isLeaving(todo('a'))).toBe(false);
});
