import { afterAll, expect, test } from 'vitest';
import { showLocale } from '#l10n';
import { backupErrorText } from './backupErrorText';

afterAll(() => showLocale('en'));

test.each([
  ['Unsupported backup bundle version: corvelin.cards.backup.bundle.v9', /neueren Version/],
  ['Unsupported backup file format', /kein Corvelin-Backup/],
  ['The backup file is not valid JSON', /kein Corvelin-Backup/],
  ['The backup bundle is missing cards.json', /beschädigt/],
  ['Backup file prefs.json has an invalid structure', /beschädigt/],
  ['Dein Gerät ist voll.', /^Dein Gerät ist voll.$/],
])('"%s" is told in German, too', async (message, german) => {
  await showLocale('en');
  expect(backupErrorText(new Error(message))).toBe(message);
  await showLocale('de');
  expect(backupErrorText(new Error(message))).toMatch(german);
});
