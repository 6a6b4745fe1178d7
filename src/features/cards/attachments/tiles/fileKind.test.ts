import { expect, test } from 'vitest';
import { fileExtension, fileKind } from './fileKind';

test.each([
  ['Report.PDF', null, 'pdf'],
  ['archive.tar.gz', 'application/gzip', 'gz'],
  ['notes', 'text/plain', 'txt'],
  ['report', 'application/pdf', 'pdf'],
  ['a.b/c', null, ''],
  [null, 'image/svg+xml', 'svg+xml'],
  [null, null, ''],
])('the ending of %s with type %s is "%s"', (fileName, mimeType, extension) => {
  expect(fileExtension({ fileName, mimeType })).toBe(extension);
});

test('files that hold the same kind of thing look alike', () => {
  const lookOf = (fileName: string) => fileKind({ fileName, mimeType: null });
  expect(lookOf('sums.csv')).toEqual(lookOf('sums.xlsx'));
  expect(lookOf('notes.markdown')).toEqual(lookOf('notes.md'));
  expect(lookOf('photo.heic')).toEqual(lookOf('photo.png'));
  expect(lookOf('photo.png')).not.toEqual(lookOf('program.bin'));
});
