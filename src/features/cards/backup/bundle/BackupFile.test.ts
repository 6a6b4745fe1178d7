import { expect, test } from 'vitest';
import { type FileFolder, formatTime, parseTime } from '#platform';
import { BackupFile } from './BackupFile';
import { backupPrefixes } from './backupNames';

const millisOf = (time: string) => (parseTime(time)?.micros ?? 0) / 1000;

test.each([
  ['by the clock on the wall', '20260305_082500', '2026-03-05T08:25:09', '2026-03-05T08:25:00'],
  ['eight hours to the east', '20260305_161227', '2026-03-05T08:12:41', '2026-03-05T08:12:27'],
  ['nine and a half hours to the west', '20260304_225500', '2026-03-05T08:25:30', '2026-03-05T08:25:00'],
  ['and copied weeks later', '20260305_082500', '2026-04-01T12:00:00', '2026-03-05T08:25:00'],
])('the time of a backup that was made %s', (_, stamp, written, made) => {
  const { time } = BackupFile.of(`corvelin_backup_${stamp}.cvbackup`, millisOf(written));
  expect(time && formatTime(time)).toMatch(made);
});

test('after a journey to the west the newest one stands above those that were made before', async () => {
  const inTokyo = 'corvelin_autobackup_20260305_161227.cvbackup';
  const atHome = 'corvelin_autobackup_20260305_082500.cvbackup';
  const written = new Map([
    [inTokyo, '2026-03-05T08:12:41'],
    [atHome, '2026-03-05T08:25:09'],
  ]);
  const folder: Pick<FileFolder, 'list' | 'read'> = {
    list: async () => [...written.keys()],
    read: async (name) => new File([], name, { lastModified: millisOf(written.get(name) ?? '') }),
  };
  const files = await BackupFile.list(folder, backupPrefixes.snapshot);
  expect(files.map(({ name }) => name)).toEqual([atHome, inTokyo]);
});
