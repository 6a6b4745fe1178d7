import { expect, test } from 'vitest';
import { colorName, colorNames } from './colorName';

test.each([
  [0xffb5d8d3, 'Mint'],
  [0xffffffff, 'White'],
  [0xffe4f1f8, 'Sky blue'],
  [0xff1020e0, 'Blue'],
  [0xffff0000, 'Red'],
  [0xff3a2a1a, 'Black'],
  [0xff00ff00, 'Green'],
])('the colour %i is called %s', (color, name) => {
  expect(colorName(color)).toBe(name);
});

test('no two colours of a list have one name', () => {
  expect(colorNames([0xb5d8d3, 0xa0d0c8, 0xd83a2e, 0xb5d8d3])).toEqual(['Mint', 'Mint 2', 'Red', 'Mint 3']);
});
