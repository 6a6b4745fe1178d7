import { expect, test } from 'vitest';
import { openMemorySql, PreferencesTable } from '#platform';
import { ChatBubbleSavedColors } from './ChatBubbleSavedColors';
import { ConversationIconCustomEmojis } from './ConversationIconCustomEmojis';

test('the ten colours mixed last are kept, each once', async () => {
  const preferences = new PreferencesTable(await openMemorySql());
  const saved = new ChatBubbleSavedColors(preferences);
  for (const color of [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 2, 11]) saved.add(color);
  saved.remove(9);
  expect(saved.colors).toEqual([11, 2, 10, 8, 7, 6, 5, 4, 3]);
  expect(preferences.getText('cards_chat_bubble_saved_colors_v1')).toBe('[11,2,10,8,7,6,5,4,3]');
  preferences.setText('cards_chat_bubble_saved_colors_v1', '{"broken"');
  expect(saved.colors).toEqual([]);
});

test('the thirty emoji typed last are kept, each once', async () => {
  const custom = new ConversationIconCustomEmojis(new PreferencesTable(await openMemorySql()));
  for (let index = 0; index < 31; index++) custom.add(` ${index} `);
  custom.add('5');
  custom.add(' ');
  expect(custom.emojis.slice(0, 3)).toEqual(['5', '30', '29']);
  expect(custom.emojis).toHaveLength(30);
  expect(custom.emojis).not.toContain('0');
});
