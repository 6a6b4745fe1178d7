import { afterEach, expect, test, vi } from 'vitest';
import type { Preferences } from '#platform';
import { AppLocaleController } from './AppLocaleController';
import { lookupAppLocalizations } from './lookupAppLocalizations';
import { resolveSupportedLocale } from './resolveSupportedLocale';
import { shownLocale, texts } from './shownTexts';

function storedChoice(stored: string | null) {
  const writes: string[] = [];
  const preferences = { getText: () => stored, setText: (_: string, value: string) => writes.push(value) };
  return { controller: new AppLocaleController(preferences as unknown as Preferences), writes };
}

afterEach(() => vi.unstubAllGlobals());

test.each([
  [null, ['de'], 'de'],
  [null, ['it', 'zh-TW'], 'zh-Hant'],
  [null, ['pt-PT', 'en'], 'pt-BR'],
  [null, ['in_ID'], 'id'],
  [null, ['zh-SG', 'zh-HK'], 'zh-Hans'],
  [null, ['not a locale!', 'it'], 'zh-Hans'],
  [null, ['it'], 'en'],
  ['in', ['de'], 'id'],
  ['pt_BR', ['de'], 'pt-BR'],
  ['zh', ['de'], 'zh-Hans'],
  ['ZH', ['ko-KR'], 'ko'],
])('the choice %s on a device that prefers %s shows %s', async (stored, languages, shown) => {
  vi.stubGlobal('navigator', { languages });
  await storedChoice(stored).controller.loadLocalePreference();
  expect(shownLocale.value).toBe(shown);
});

test('a choice switches texts and reading direction at once and is stored once', async () => {
  const documentElement = { lang: '', dir: '' };
  vi.stubGlobal('document', { documentElement });
  const setItem = vi.fn();
  vi.stubGlobal('localStorage', { setItem });
  const { controller, writes } = storedChoice('fr');
  await controller.loadLocalePreference();
  expect(texts.value.reminderCount(2)).toBe('2 rappels');
  await Promise.all([controller.setLocalePreference('pt-BR'), controller.setLocalePreference('ar')]);
  await controller.setLocalePreference('ar');
  expect(texts.value.deleteMessagesConfirm(2)).toBe('حذف رسالتين؟');
  expect(documentElement).toEqual({ lang: 'ar', dir: 'rtl' });
  expect(writes).toEqual(['pt-BR', 'ar']);
  expect(setItem).toHaveBeenLastCalledWith('first_frame_locale', 'ar');
});

test.each([
  ['pt-BR', 'pt', 'Compartilhar'],
  ['pt', 'pt', 'Partilhar'],
  ['zh_Hant_TW', 'zh', '顯示頭像'],
  ['zh-TW', 'zh', '显示头像'],
  ['in', 'id', 'Bagikan'],
])('a single locale %s', async (locale, supported, text) => {
  expect(resolveSupportedLocale(locale)).toBe(supported);
  const table = await lookupAppLocalizations(locale);
  expect([table.commonShare, table.showAvatars]).toContain(text);
});

test('an unsupported locale has no texts', async () => {
  expect(resolveSupportedLocale('it')).toBe('ar');
  await expect(lookupAppLocalizations('iw')).rejects.toThrow('failed to load unsupported locale "iw".');
});
