import { expect, test } from 'vitest';
import { subjectMask } from './subjectMask';

const [width, height] = [120, 90];
const isWithin = (pixel: number, x: number, y: number, radius: number) =>
  Math.hypot((pixel % width) - x, Math.floor(pixel / width) - y) < radius;

/** Of each pixel of a photo, the red, green and blue. */
function photo(colourOf: (pixel: number) => readonly number[]) {
  const data = new Uint8ClampedArray(width * height * 4);
  const light = new Float32Array(width * height);
  for (const pixel of light.keys()) {
    const noise = (pixel * 7919) % 23;
    const [red = 0, green = 0, blue = 0] = colourOf(pixel).map((value) => value + noise);
    data.set([red, green, blue, 255], pixel * 4);
    light[pixel] = (0.3 * red + 0.59 * green + 0.11 * blue) / 255;
  }
  return [
    { width, height, data },
    { width, height, light },
  ] as const;
}

test('a thing beside the middle is found whole, with the label on it and without what lies around', () => {
  const isSubject = (pixel: number) => isWithin(pixel, 70, 50, 25);
  const mask = subjectMask(
    ...photo((pixel) => {
      if (isWithin(pixel, 74, 50, 6) || isWithin(pixel, 8, 8, 4)) return [200, 200, 210];
      return isSubject(pixel) ? [190, 40, 30] : [60, 110 + (pixel % width) / 4, 70];
    }),
  );
  const wrong = mask?.filter((part, pixel) => part !== Number(isSubject(pixel))).length;
  expect((wrong ?? Infinity) / (width * height)).toBeLessThan(0.07);
});

test('a plain wall has no subject', () => {
  expect(subjectMask(...photo((pixel) => [150 + (pixel % width) / 4, 150, 140]))).toBeNull();
});
