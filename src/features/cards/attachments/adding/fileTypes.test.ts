import { expect, test } from 'vitest';
import { endingOfType } from './fileTypes';

test.each([
  ['video/mp4;codecs=avc1', '.mp4'],
  ['video/matroska', '.mkv'],
  ['video/x-matroska', '.mkv'],
  ['video/mpeg', '.mpg'],
  ['video/mp2t', '.mts'],
  ['video/x-ms-wmv', '.wmv'],
  ['video/something-new', '.mp4'],
  ['audio/3gpp', '.3gp'],
  ['image/png', '.png'],
  ['application/octet-stream', ''],
])('a file of type %s leaves the app as "%s"', (type, ending) => {
  expect(endingOfType(type)).toBe(ending);
});
