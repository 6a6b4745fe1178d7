import { afterEach, expect, test, vi } from 'vitest';
import { findOpenObstacle } from './OpenObstacle';

afterEach(() => vi.unstubAllGlobals());

test.each([
  ['a private window of an iPhone', 'UnknownError', 'UnknownError', 'windowKeepsNothing'],
  ['a private window of Firefox', 'SecurityError', 'SecurityError', 'windowKeepsNothing'],
  ['a sleeping tab that holds the files', 'NoModificationAllowedError', null, 'otherTabAsleep'],
  ['a disk that fails once', 'UnknownError', null, 'UnknownError'],
])('%s keeps the notes from being opened', async (_, name, refusal, expected) => {
  const getDirectory = async () => {
    if (refusal) throw new DOMException('', refusal);
  };
  vi.stubGlobal('navigator', { storage: { getDirectory } });
  const error = new DOMException(name, name);
  expect(await findOpenObstacle(error)).toMatchObject({ message: expected });
});

test('notes that a strict browser does not open are no damaged ones', async () => {
  vi.stubGlobal('WebAssembly', undefined);
  const error = new ReferenceError('WebAssembly is not defined');
  expect(await findOpenObstacle(error)).toMatchObject({ message: 'securityKeepsClosed' });
});
