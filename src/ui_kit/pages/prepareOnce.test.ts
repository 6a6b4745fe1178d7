import { expect, test } from 'vitest';
import { prepareOnce } from './prepareOnce';

test('of two things asked for one after the other, only the last opens, whichever comes first', async () => {
  let release = () => {};
  const archive = prepareOnce(async () => {
    await new Promise<void>((resolve) => {
      release = resolve;
    });
    return 'archive';
  });
  const trash = prepareOnce(async () => 'trash');
  release();
  expect([await archive, await trash]).toEqual([undefined, 'trash']);
});
