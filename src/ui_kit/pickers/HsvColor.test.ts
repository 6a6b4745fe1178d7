import { expect, test } from 'vitest';
import { HsvColor } from './HsvColor';

test.each([
  ['red', 0xffff0000, { hue: 0, saturation: 1, value: 1 }],
  ['deep blue', 0xff000080, { hue: 240, saturation: 1, value: 128 / 255 }],
  ['grey', 0xff808080, { hue: 0, saturation: 0, value: 128 / 255 }],
  ['black', 0xff000000, { hue: 0, saturation: 0, value: 0 }],
])('%s is read from its stored form and written back', (_, argb, hsv) => {
  expect(HsvColor.fromArgb(argb)).toEqual(hsv);
  expect(HsvColor.toArgb(hsv)).toBe(argb);
});

test('every stored colour comes back unchanged', () => {
  const colors = Array.from({ length: 500 }, (_, index) => 0xff000000 + ((index * 0x8f1bbc) % 0x1000000));
  expect(colors.map((argb) => HsvColor.toArgb(HsvColor.fromArgb(argb)))).toEqual(colors);
});
