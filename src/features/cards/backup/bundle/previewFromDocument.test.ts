import { expect, test } from 'vitest';
import { parseJsonBackup } from './backupDocument';
import { previewFromDocument } from './previewFromDocument';

const at = (seconds: number) => `1970-01-02T00:00:${String(seconds).padStart(2, '0')}.000Z`;
const card = (id: string, seconds: number) => ({ id, title: ` ${id} `, updatedAt: at(seconds) });

test('a preview counts all cards and tells of the six that were active last', () => {
  const threads = [1, 2, 3, 4, 5, 6, 7].map((second) => card(`c${second}`, second));
  const messages = [
    { id: 'empty', threadId: 'c1', createdAt: at(40), sortIndex: 1 },
    { id: 'photo', threadId: 'c1', createdAt: at(30), sortIndex: 2, type: 'media', contentType: 'image' },
    { id: 'later', threadId: 'c1', createdAt: at(50), sortIndex: 3, content: 'x' },
    { id: 'open', threadId: 'c7', type: 'todo', content: 'x', createdAt: at(1), reminderAt: at(2) },
    { id: 'done', threadId: 'c7', type: 'todo', content: 'x', createdAt: at(1), isCompleted: true },
    { id: 'strayed', threadId: 'gone' },
  ];
  const preview = previewFromDocument(parseJsonBackup(JSON.stringify({ threads, messages, templates: [{ id: 't' }] })));
  expect(preview).toMatchObject({ cardCount: 7, itemCount: 5, templateCount: 1, isBundle: false });
  expect(preview.cards.map(({ title }) => title)).toEqual(['c1', 'c7', 'c6', 'c5', 'c4', 'c3']);
  const [first, second] = preview.cards;
  expect(first).toMatchObject({ text: '', itemCount: 3, openTodoCount: 0, mediaCount: 1, hasReminder: false });
  expect(first?.lastActivity.micros).toBe(Date.parse(at(30)) * 1000); // That of the first item that shows anything.
  expect(second).toMatchObject({ text: 'x', itemCount: 2, openTodoCount: 1, mediaCount: 0, hasReminder: true });
});

test('a preview has the beginning of a long title', () => {
  const threads = [{ id: 'c', title: 'A pasted page. '.repeat(200) }];
  const [{ title = '' } = {}] = previewFromDocument(parseJsonBackup(JSON.stringify({ threads }))).cards;
  expect(title).toMatch(/^A pasted page\. .{10,90}…$/);
});
