import { expect, test } from 'vitest';
import { cardsBlobRelativePath } from '../records/blobPaths';
import { addToStickyBackgroundImageLibrary } from '../records/stickyBackgroundImageLibrary';
import { openTestCardStore } from '../testing/openTestCardStore';

test('nothing is remembered of a card deleted for ever, and the next arrangement leaves it out', async () => {
  const { store, preferences } = await openTestCardStore();
  const [gone, kept] = [store.createThread({}).id, store.createThread({}).id];
  store.pinThreads([gone], true);
  preferences.setText(`cards_note_todo_selected_group_v1::${gone}`, 'g');
  preferences.setText(`cards_reminder_history_v1::message:${gone}:m1`, '[]');
  preferences.setText(`cards_note_todo_selected_group_v1::${kept}`, 'g');
  store.deleteThreadsForEver([gone]);
  store.pinThreads([kept], true);
  expect(JSON.stringify([...preferences.entries('')])).not.toContain(gone);
  expect(preferences.has(`cards_note_todo_selected_group_v1::${kept}`)).toBe(true);
  const sent = store.exchange.listPendingOperations().filter(({ entityType }) => entityType === 'overviewOrder');
  expect(sent.map(({ payload }) => payload.threadIds)).toEqual([[kept], [kept], [kept]]);
});

test('erasing everything leaves the settings of the app and no trace of the cards', async () => {
  const { store, sql, preferences } = await openTestCardStore();
  const { id } = store.createThread({ title: 'Trip' });
  store.pinThreads([id], true);
  preferences.setText('theme', 'dark');
  preferences.setTextList(`cards_note_todo_priority_collapsed_v1::${id}`, ['high']);
  preferences.setBoolean('cards_webdav_sync_enabled_v1', true);
  const pictures = ['a', 'b', 'c', 'd'].map((digit) => digit.repeat(64));
  const [me, other, wall, behindNote = ''] = pictures.map((hash) => cardsBlobRelativePath(hash) ?? '');
  const chatSettings = { senderAvatarPath: me, receiverAvatarPath: other, chatBackgroundImagePath: wall };
  preferences.setText('cards_thread_chat_global_settings_v1', JSON.stringify(chatSettings));
  addToStickyBackgroundImageLibrary(preferences, [behindNote]);
  store.eraseAll();
  expect(store.findUnnamedBlobs(pictures)).toEqual(pictures); // So they go as well.
  expect(store.hasAnyCard()).toBe(false);
  expect(sql.all('SELECT * FROM cards_sync_outbox')).toEqual([]);
  expect(preferences.getText('theme')).toBe('dark');
  expect(preferences.getBoolean('cards_webdav_sync_enabled_v1')).toBe(false);
  expect(JSON.stringify([...preferences.entries('')])).not.toContain(id);
});
