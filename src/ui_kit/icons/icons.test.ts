import { expect, test } from 'vitest';
import { cardIconCatalogue } from './cardIconCatalogue';
import { cardIconEmoji, emojiIconKey, isAutoIconKey, isEmojiIconKey } from './cardIconKeys';
import { findEmoji } from './findEmoji';
import { firstEmojiCluster } from './firstEmojiCluster';

test.each([
  ['a😀b🎉', '😀'],
  ['7️⃣', '7️⃣'],
  ['⏰', '⏰'],
  ['Bonjour 🇫🇷!', '🇫🇷'],
  ['👩‍🚀', '👩‍🚀'],
  ['©', '©'],
  ['abc – 12 ⁂', ''],
])('of "%s" the emoji is "%s"', (text, emoji) => {
  expect(firstEmojiCluster(text)).toBe(emoji);
});

test.each([
  [' auto ', true, ''],
  ['', true, ''],
  ['emoji:', false, ''],
  [emojiIconKey('🍰'), false, '🍰'],
  ['checklist', false, ''],
])('the icon key "%s" is understood', (key, isAuto, emoji) => {
  expect([isAutoIconKey(key), isEmojiIconKey(key), cardIconEmoji(key)]).toEqual([isAuto, emoji !== '', emoji]);
});

test('the catalogue offers 100 icons under different keys', () => {
  expect(new Set(cardIconCatalogue.map(([key]) => key)).size).toBe(100);
});

test.each([
  ['cat', '🐈🥴'],
  ['face toxi', '🥴'],
  ['dog', ''],
])('a search for "%s" finds %s', (query, found) => {
  const faces = [['🥴', 'woozy face', 'intoxicated']] as const;
  const animals = [['🐈', 'cat', 'pet']] as const;
  expect(
    findEmoji([faces, animals], query.split(' '))
      .map(([emoji]) => emoji)
      .join(''),
  ).toBe(found);
});
