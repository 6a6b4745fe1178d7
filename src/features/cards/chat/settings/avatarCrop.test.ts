import { expect, test } from 'vitest';
import { clampCropOffset, cropSquare } from './avatarCrop';

const wide = { width: 1000, height: 500 };

test.each([
  ['unmoved, the middle is cut out', { x: 0, y: 0 }, 1, { x: 0, y: 0 }, [250, 0, 500]],
  ['a wide picture moves sideways only, up to its edge', { x: 400, y: 50 }, 1, { x: 160, y: 0 }, [0, 0, 500]],
  ['zoomed in, it moves both ways', { x: -900, y: -900 }, 2, { x: -480, y: -160 }, [750, 250, 250]],
])('%s', (_, wanted, zoom, offset, [left, top, size]) => {
  expect(clampCropOffset(wanted, wide, 320, zoom)).toEqual(offset);
  expect(cropSquare(offset, wide, 320, zoom)).toEqual({ left, top, size });
});
