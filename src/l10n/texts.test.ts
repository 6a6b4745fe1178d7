import { describe, expect, test } from 'vitest';
import { englishTexts } from '#l10n/en';
import { lookupAppLocalizations } from './lookupAppLocalizations';
import settledTexts from './settledTexts.json';
import { temporaryChatTitles } from './temporaryChatTitles';
import { translations } from './translations';

type AnyText = string | ((...values: never[]) => string);

const fill = (text: AnyText | undefined, values: readonly unknown[]) =>
  typeof text === 'function' ? text(...(values as never[])) : text;

/** Names, and settings whose wording is settled in English and Chinese only. */
const englishEverywhere: readonly string[] = [
  'appTitle',
  'attachmentButtonSizeHint',
  'attachmentButtonSizeTitle',
  'attachmentEntry',
  'attachmentEntryHidden',
  'attachmentEntryInTopShortcuts',
  'attachmentEntryTop',
  'commonEmptyList',
  'commonNotImplemented',
  'corvelinReminders',
  'mapAppAmap',
  'mapAppBaidu',
  'mapAppGoogle',
  'mapAppTencent',
  'paletteAuroraGlass',
  'paletteCopperCyan',
  'paletteSaltLime',
  'scheduleCalendarDisplay',
  'scheduleSettings',
  'scheduleShowLunarCalendar',
  'scheduleWeekStartsOn',
  'toolbarShortcutOne',
  'toolbarShortcutTwo',
  'toolbarTopShortcutsHint',
  'toolbarTopShortcutsNextToMoreHint',
  'toolbarTopShortcutsTitle',
  'webdavUrl',
];

const locales = [
  'ar',
  'de',
  'en',
  'es',
  'fr',
  'hi',
  'id',
  'ja',
  'ko',
  'pt',
  'pt-BR',
  'vi',
  'zh-Hans',
  'zh-Hant',
] as const;

describe.each(locales)('the texts in %s', async (locale) => {
  const table: Readonly<Record<string, AnyText>> = await lookupAppLocalizations(locale);

  test('are never blank and hold every value they are given', () => {
    for (const [key, english] of Object.entries<AnyText>(englishTexts)) {
      const text = table[key];
      if (typeof english === 'string') expect(text, key).toMatch(/\S/);
      else {
        const values = Array.from({ length: english.length }, (_, index) => 9100 + index);
        const shown = fill(text, values);
        for (const value of values) expect(shown, key).toContain(String(value));
      }
    }
  });

  test('leave nothing in English', async () => {
    const own: Readonly<Record<string, AnyText>> = (await translations[locale === 'zh-Hans' ? 'zh' : locale]?.()) ?? {};
    const untranslated = Object.keys(settledTexts.en).filter((key) => {
      const english = settledTexts.en[key as keyof typeof settledTexts.en];
      const isSentence = english.split(' ').length > 2;
      return own[key] === undefined || (locale !== 'en' && isSentence && own[key] === english);
    });
    expect(untranslated.filter((key) => !englishEverywhere.includes(key))).toEqual([]);
  });

  test('have a title for the temporary chat that is known in every language', () => {
    expect(temporaryChatTitles).toContain(table.temporaryChat);
  });

  test('keep the settled wording', () => {
    const settled: Readonly<Record<string, string>> = settledTexts[locale];
    const values = ['{0}', '{1}', '{2}', '{3}', '{4}', '{5}', '{6}'];
    const shown = Object.keys(settled).map((key) => [key, fill(table[key], values)]);
    expect(Object.fromEntries(shown)).toEqual(settled);
  });
});

test.each([
  ['en', 'groupsCount', { 0: '0 groups', 1: '1 group', 7: '7 groups' }],
  ['en', 'selectedCount', { 0: 'None selected', 1: '1 selected', 1200: '1200 selected' }],
  ['en', 'messagesNotDeletedCount', { 0: '0 messages could not be deleted', 1: '1 message could not be deleted' }],
  ['fr', 'reminderCount', { 0: '0 rappel', 1: '1 rappel', 2: '2 rappels' }],
  ['fr', 'attachmentsCount', { 0: '0 pièces jointes', 1: '1 pièce jointe', 1000000: '1000000 pièces jointes' }],
  ['de', 'attachmentsCount', { 0: '0 Anhänge', 1: '1 Anhang' }],
  ['ja', 'reminderCount', { 0: '0件のリマインダー', 1: 'リマインダー1件', 3: '3 リマインダー' }],
  ['zh-Hans', 'groupsCount', { 0: '0 分组', 1: '1 分组', 5: '5 分组' }],
  [
    'ar',
    'deleteMessagesConfirm',
    {
      0: 'حذف 0 رسالة؟',
      1: 'حذف رسالة واحدة؟',
      2: 'حذف رسالتين؟',
      110: 'حذف 110 رسائل؟',
      11: 'حذف 11 رسالة؟',
      102: 'حذف 102 رسالة؟',
    },
  ],
] as const)('numbers in %s: %s', async (locale, key, forms) => {
  const table = await lookupAppLocalizations(locale);
  const shown = Object.keys(forms).map((count) => [count, table[key](Number(count))]);
  expect(Object.fromEntries(shown)).toEqual(forms);
});
