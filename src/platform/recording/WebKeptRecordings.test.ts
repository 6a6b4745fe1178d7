import { beforeEach, expect, test, vi } from 'vitest';

const rows = new Map<string, unknown>();
/** The browser's own database, as far as recordings need it. */
const table = {
  put: (row: unknown, key: unknown) => ({ result: rows.set(JSON.stringify(key), structuredClone(row)) }),
  getAll: () => ({ result: [...rows.values()] }),
};
vi.mock('../database/IndexedTable', () => ({
  IndexedTable: class {
    run = async (_: string, work: (rows: typeof table) => { result: unknown }[]) =>
      work(table).map(({ result }) => result);
  },
}));

/** The app as it is after a start. */
async function start() {
  vi.resetModules();
  const { WebKeptRecordings } = await import('./WebKeptRecordings');
  return new WebKeptRecordings<number>();
}

async function found() {
  const recordings = await (await start()).list();
  return Promise.all(recordings.map(async ({ content, details }) => [await content.text(), content.type, details]));
}

const type = 'audio/mp4';
const piece = (text: string) => new Blob([text], { type });
const lost = () =>
  Object.assign(piece('?'), { arrayBuffer: () => Promise.reject(new DOMException('Gone', 'NotFoundError')) });

beforeEach(() => rows.clear());

test('what was recorded before the app was ended is there at its next start, in bytes of its own', async () => {
  const recordings = await start();
  const keeper = recordings.begin();
  for (const [count, text] of ['', 'one ', 'two'].entries()) keeper.keep(piece(text), count);
  await expect.poll(() => rows.size).toBe(3);
  expect(await recordings.list(), 'it is still under way').toEqual([]);
  expect([...rows.values()].some((row) => Reflect.get(row as object, 'content') instanceof Blob)).toBe(false);
  expect(await found()).toEqual([['one two', type, 2]]);
});

test.each([
  [
    'are read',
    [piece('one '), piece('two')],
    [
      ['one two', type, 1],
      ['other', type, 0],
    ],
  ],
  [
    'are left out where the browser has lost them',
    [piece('one '), lost(), piece('three')],
    [
      ['one three', type, 2],
      ['other', type, 0],
    ],
  ],
  ['are nothing without their beginning', [lost(), piece('two')], [['other', type, 0]]],
  ['may be empty', [piece('')], [['other', type, 0]]],
])('pieces that earlier versions kept %s', async (_, pieces, expected) => {
  for (const [count, content] of pieces.entries()) rows.set(`a${count}`, { id: 'a', content, details: count });
  rows.set('b', { id: 'b', content: piece('other'), details: 0 });
  expect(await found()).toEqual(expected);
});
