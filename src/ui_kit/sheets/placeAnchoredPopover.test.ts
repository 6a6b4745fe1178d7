import { expect, test } from 'vitest';
import { placeAnchoredPopover } from './placeAnchoredPopover';

const phone = { width: 390, height: 844, topInset: 0, bottomInset: 0 };
const button = { x: 334, y: 100, width: 40, height: 40 };

test.each([
  ['below a button in the upper half', button, 248, 272, phone, { left: 126, width: 248, top: 148, maxHeight: 680 }],
  [
    'above one near the bottom',
    { ...button, y: 700 },
    248,
    272,
    phone,
    { left: 126, width: 248, bottom: 152, maxHeight: 676 },
  ],
  [
    'narrower on a narrow page',
    button,
    286,
    350,
    { ...phone, width: 300 },
    { left: 16, width: 268, top: 148, maxHeight: 680 },
  ],
  [
    'over the whole height when neither side has room',
    { ...button, y: 150 },
    248,
    600,
    { ...phone, height: 320 },
    { left: 126, width: 248, top: 16, maxHeight: 288 },
  ],
  [
    'below the notch',
    { ...button, y: 0, height: 20 },
    248,
    272,
    { ...phone, topInset: 47 },
    { left: 126, width: 248, top: 59, maxHeight: 769 },
  ],
])('a popover opens %s', (_, anchor, width, maxHeight, space, place) => {
  expect(placeAnchoredPopover(anchor, width, maxHeight, space)).toEqual(place);
});
