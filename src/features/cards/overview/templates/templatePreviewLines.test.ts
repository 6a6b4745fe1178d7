import { expect, test } from 'vitest';
import { CardTemplate } from '#features/cards/core';
import { templatePreviewLines } from './templatePreviewLines';

const groups = [
  { id: 'a', name: 'Food', sortIndex: 0, colorIndex: 0 },
  { id: 'b', name: 'Tools', sortIndex: 1, colorIndex: 0 },
];

test.each([
  ['four items and the number of others', ['1', ' ', '2', '3', '4', '5', '6'], [], ['1', '2', '3', '4'], 2],
  ['ungrouped items first', ['1', '2', '3'], ['a', 'gone', null], ['2', '3', '# Food', '1'], 0],
  ['no group name without an item', ['1', '2', '3', '4'], ['a', 'a', 'a', 'b'], ['# Food', '1', '2', '3'], 1],
  ['a second group while there is room', ['1', '2', '3'], ['a', 'b', 'b'], ['# Food', '1', '# Tools', '2'], 1],
])('a template shows %s', (_, items, itemGroupIds, shown, remaining) => {
  const template = CardTemplate.fromJson({ id: 't', name: 'Trip', items, itemGroupIds, groups });
  const preview = templatePreviewLines(template);
  expect(preview.lines.map(({ text, isGroup }) => (isGroup ? `# ${text}` : text))).toEqual(shown);
  expect(preview.remaining).toBe(remaining);
});
