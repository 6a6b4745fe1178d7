import { expect, test } from 'vitest';
import { whenNeeded } from './whenNeeded';

class Counter {
  private total = 0;

  add(number: number): number {
    this.total += number;
    return this.total;
  }
}

test('an object is loaded once, with its first call, and after a failure with the next one', async () => {
  const attempts: (() => Counter)[] = [
    () => {
      throw new Error('No network');
    },
    () => new Counter(),
  ];
  const counter = whenNeeded(async () => attempts.shift()?.() ?? new Counter());
  expect(attempts).toHaveLength(2);
  await expect(counter.add(1)).rejects.toThrow('No network');
  expect(await Promise.all([counter.add(1), counter.add(2)])).toEqual([1, 3]);
  expect(await Promise.resolve(counter)).toBe(counter); // Nobody takes it for a promise.
});
