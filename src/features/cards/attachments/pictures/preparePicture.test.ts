import { expect, test } from 'vitest';
import { preparePicture } from './preparePicture';

const side = 60_000;
const segmentLength = 65_535;

/** The beginning of a JPEG file, with so many kilobytes of other things before its size. */
function writePhoto(kilobytesBefore: number): Blob {
  const other = new Uint8Array(segmentLength + 2);
  other.set([0xff, 0xe2, segmentLength >> 8, segmentLength & 255]);
  const size = [0xff, 0xc0, 0, 17, 8, side >> 8, side & 255, side >> 8, side & 255, 3, 1, 34, 0, 2, 17, 1, 3, 17, 1];
  const others = Array.from({ length: Math.ceil(kilobytesBefore / 64) }, () => other);
  return new Blob([new Uint8Array([0xff, 0xd8]), ...others, new Uint8Array(size), new Uint8Array(100)]);
}

test.each([0, 200, 5000])('a photo that states too many pixels after %i kB is not decoded', async (kilobytes) => {
  expect(await preparePicture(writePhoto(kilobytes), 'image/jpeg')).toBe('tooManyPixels');
});

test('a large file that is no picture holds up the next ones only for a moment', async () => {
  const junk = new Blob([new Uint8Array(2 ** 20).fill(7)]); // As a blob, it takes its memory once.
  const file = new Blob(Array.from({ length: 200 }, () => junk));
  const start = process.cpuUsage();
  expect(await preparePicture(file, 'image/jpeg')).toBe('damaged');
  expect(process.cpuUsage(start).user, 'microseconds of work').toBeLessThan(3_000_000);
});
