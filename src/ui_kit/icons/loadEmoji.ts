import type { AppLocale } from '#l10n';

/** The emoji of one category, each with its name and more words that find it. */
export type EmojiCategory = readonly (readonly [emoji: string, name: string, words: string])[];

/** Smileys and people, animals, food, travel, activities, objects, symbols, flags. */
export async function loadEmoji(locale: AppLocale): Promise<readonly EmojiCategory[]> {
  return (await emojiModule(locale)).default;
}

function emojiModule(locale: AppLocale) {
  switch (locale) {
    case 'de':
      return import('emoji:de');
    case 'es':
      return import('emoji:es');
    case 'fr':
      return import('emoji:fr');
    case 'hi':
      return import('emoji:hi');
    case 'ja':
      return import('emoji:ja');
    case 'ko':
      return import('emoji:ko');
    case 'pt':
    case 'pt-BR':
      return import('emoji:pt');
    case 'vi':
      return import('emoji:vi');
    case 'zh-Hans':
      return import('emoji:zh');
    case 'zh-Hant':
      return import('emoji:zh-hant');
    case 'ar': // Names in Arabic and Indonesian do not exist.
    case 'id':
    case 'en':
      return import('emoji:en');
  }
}
