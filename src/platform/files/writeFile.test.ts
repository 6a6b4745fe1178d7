import { expect, test } from 'vitest';
import { memoryFolder } from './memoryFolder';
import { writeFile } from './writeFile';

test('a shorter content leaves nothing of a longer one', async () => {
  const folder = memoryFolder();
  await writeFile(folder, 'list', new Blob(['{"a":1,"b":2}']));
  expect((await writeFile(folder, 'list', new Blob(['{}']))).size).toBe(2);
  expect(await (await (await folder.getFileHandle('list')).getFile()).text()).toBe('{}');
});
