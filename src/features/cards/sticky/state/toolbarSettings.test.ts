import { expect, test } from 'vitest';
import { StickyToolbarSettings } from './StickyToolbarSettings';
import { StickyTopShortcutSlots } from './StickyTopShortcutSlots';

const all = ['addTodo', 'addIdea', 'appearance', 'media', 'camera', 'sections', 'file'];

test.each([
  [
    [' media', 'undo', 'bogus', 'media', 'addTodo'],
    ['redo', 'file'],
    ['media', 'addTodo', 'addIdea', 'appearance', 'camera', 'sections', 'file'],
    ['file'],
  ],
  [null, all, all, []],
])('the stored tools %j without %j', (order, hidden, shownOrder, hiddenItems) => {
  const settings = StickyToolbarSettings.parse(order, hidden);
  expect(settings.order).toEqual(shownOrder);
  expect([...settings.hidden]).toEqual(hiddenItems);
});

test('a tool is moved, and the last one that is shown stays', () => {
  const settings = StickyToolbarSettings.parse(null, ['addIdea', 'appearance', 'media', 'camera', 'file']);
  const moved = StickyToolbarSettings.reordered(settings, 0, 3);
  expect(moved.order).toEqual(['addIdea', 'appearance', 'media', 'addTodo', 'camera', 'sections', 'file']);
  const one = StickyToolbarSettings.toggled(settings, 'sections', false);
  expect(one && StickyToolbarSettings.visibleItems(one)).toEqual(['addTodo']);
  expect(one && StickyToolbarSettings.toggled(one, 'addTodo', false)).toBeNull();
});

test.each([
  [null, ['pin', 'reminder']],
  [['bogus'], ['pin', 'reminder']],
  [['search'], ['search', null]],
  [
    ['share', 'share'],
    ['share', null],
  ],
  [
    ['none', 'none', 'pin'],
    [null, null],
  ],
])('the stored shortcuts %j', (names, slots) => {
  expect(StickyTopShortcutSlots.parse(names)).toEqual(slots);
});

test('a shortcut leaves its other place', () => {
  expect(StickyTopShortcutSlots.withItem(['pin', 'reminder'], 0, 'reminder')).toEqual(['reminder', null]);
});
