import { afterAll, expect, test } from 'vitest';
import { showLocale } from '#l10n';
import { backupErrorText } from './backupErrorText';

afterAll(() => showLocale('en'));

test.each([
  ['Unsupported backup bundle version: corvelin.cards.backup.bundle.v9', /neueren Version/],
  ['Unsupported backup file format', /kein Corvelin-Backup/],
  ['The backup bundle is missing cards.json', /beschädigt/],
  ['Backup file prefs.json has an invalid structure', /beschädigt/],
  ['Dein Gerät ist voll.', /^Dein Gerät ist voll.$/],
])('"%s" is told in German, too', async (message, german) => {
  await showLocale('en');
  expect(backupErrorText(new Error(message))).toBe(message);
  await showLocale('de');
  expect(backupErrorText(new Error(message))).toMatch(german);
});

test('a file of another kind is called that in every language', async () => {
  const error = new Error('The backup file is not valid JSON');
  await showLocale('en');
  expect(backupErrorText(error)).toBe('This file is not a Corvelin backup');
  await showLocale('de');
  expect(backupErrorText(error)).toBe('Diese Datei ist kein Corvelin-Backup');
});
