import { expect, test } from 'vitest';
import { NearScreen } from './NearScreen';

test('a todo that was drawn in full stays so when a tick brings it to another place', () => {
  const nearScreen = new NearScreen();
  const items = Array.from({ length: 100 }, (_, place) => ({ place }));
  const drawn = items.filter((item) => nearScreen.takesRow(item, item.place === 99));
  expect(drawn.length).toBeLessThan(50); // Of a long note only what may be seen.
  expect(items.filter((item) => nearScreen.takesRow(item, false))).toEqual(drawn);
});
