import { expect, test } from 'vitest';
import { filePreviewKind } from './filePreviewKind';

test.each([
  ['photo.HEIC', '', 'image'],
  ['scan', 'application/pdf', 'pdf'],
  ['drawing.svg', 'image/svg+xml', 'unsupported'],
  ['page.html', 'text/html', 'text'],
  ['data', 'application/json', 'text'],
  ['song.m4a', 'audio/mp4', 'sound'],
  ['notes.docx', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document', 'unsupported'],
  [null, null, 'unsupported'],
])('%s of type %s is previewed as %s', (fileName, mimeType, kind) => {
  expect(filePreviewKind({ fileName, mimeType })).toBe(kind);
});
