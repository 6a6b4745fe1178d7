import { expect, test } from 'vitest';
import type { CardStore } from '../store/CardStore';
import { newCardMessage } from '../store/newCardMessage';
import { openTestCardStore } from '../testing/openTestCardStore';

const titles = (store: CardStore) => store.loadThreads().map((card) => card.title);

test('a row that cannot be read is reported and kept, and the others stay usable', async () => {
  const unreadable: string[] = [];
  const { store, sql, clock } = await openTestCardStore({ onUnreadable: (row) => unreadable.push(row.id) });
  const broken = store.createThread({ title: 'broken' }).id;
  const { id } = store.createThread({ title: 'good' });
  for (const messageId of ['m1', 'm2']) {
    store.addMessage(newCardMessage({ id: messageId, threadId: id, content: messageId }, clock.now()));
  }
  sql.run("UPDATE cards_threads SET chat_settings_json = '{' WHERE id = ?", [broken]);
  sql.exec("UPDATE cards_messages SET created_at = 'yesterday' WHERE id = 'm1'");
  sql.exec("UPDATE cards_messages SET attachment_json = '{\"type\":' WHERE id = 'm2'");

  expect(titles(store)).toEqual(['good']);
  expect(store.loadMessages(id).map((message) => message.id)).toEqual(['m2']);
  expect(unreadable).toEqual([broken, 'm1']);
  expect(() => store.changeThread(broken, { title: 'x' })).toThrow();
  store.changeMessage(id, 'm2', { content: 'Milk' });
  expect(sql.all('SELECT content, attachment_json FROM cards_messages ORDER BY id')).toEqual([
    { content: 'm1', attachment_json: null },
    { content: 'Milk', attachment_json: '{"type":' },
  ]);
});
