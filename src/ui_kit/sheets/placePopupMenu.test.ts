import { expect, test } from 'vitest';
import { placePopupMenu } from './placePopupMenu';

const page = { width: 400, height: 800 };
const menu = { width: 196, height: 163 };
const button = { x: 350, y: 20, width: 40, height: 40 } as DOMRect;

test.each([
  ['opens left of a pointer in the right half', { x: 300, y: 100 }, page, [104, 102, 'right top']],
  ['stays on the page at its lower edge', { x: 100, y: 780 }, page, [100, 621, 'left top']],
  ['ends with its button', button, page, [188, 66, 'right top']],
  ['keeps to the first edges of a tiny page', { x: 100, y: 100 }, { width: 200, height: 150 }, [16, 16, 'left top']],
])('a menu %s', (_, at, space, [left, top, transformOrigin]) => {
  expect(placePopupMenu(at, menu, space)).toEqual({ left, top, transformOrigin });
});
