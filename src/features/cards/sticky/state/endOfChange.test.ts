/*
 * Compares the offset found for a pair of texts with the bar in the second one, which is taken out
 * before the call.
 */
import { expect, test } from 'vitest';
import { endOfChange } from './endOfChange';

test.each([
  ['Buy milk. Call mother.', 'Buy milk.|'],
  ['Buy milk.', 'Buy milk. Call mother.|'],
  ['gamma delta', 'gamma|'],
  ['Buy milk and tea', 'Buy oat |milk and tea'],
  ['Buy milk', 'Oh, |Buy milk'],
  ['aab', 'aaa|b'],
  ['same', 'same|'],
])('after a step from "%s" one writes on at "%s"', (before, after) => {
  expect(endOfChange(before, after.replace('|', ''))).toBe(after.indexOf('|'));
});
