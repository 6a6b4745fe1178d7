import { strToU8, zipSync } from 'fflate';
import { beforeEach, expect, test } from 'vitest';
import { FixedClock, type FontFiles, openMemorySql, type Preferences, PreferencesTable } from '#platform';
import { AppFontFamily } from './AppFontFamily';
import { FontSettings } from './FontSettings';

/** Takes only files whose content begins with "font". */
class FakeFontFiles implements FontFiles {
  readonly files = new Map<string, Blob>();
  readonly canFetch = true;

  async fetch(name: string): Promise<void> {
    await this.add(name, new Blob([this.fetched]));
  }

  fetched = 'font';

  async add(name: string, content: Blob): Promise<void> {
    this.files.set(name, content);
  }

  async use(name: string): Promise<number | null> {
    const file = this.files.get(name);
    if (file && !(await file.text()).startsWith('font')) throw new Error('Not a font');
    return file?.size ?? null;
  }

  async remove(name: string): Promise<void> {
    this.files.delete(name);
  }
}

const listKey = 'custom_fonts_v2';
let preferences: Preferences;
let files: FakeFontFiles;
let fonts: FontSettings;

const restart = () => new FontSettings(preferences, files, new FixedClock(5_000_000));

beforeEach(async () => {
  preferences = new PreferencesTable(await openMemorySql());
  files = new FakeFontFiles();
  fonts = restart();
});

test('an imported font is used at once, also after a restart, until it is removed', async () => {
  const font = await fonts.importFont(new File(['font'], 'My Font.TTF'));
  expect(font).toMatchObject({ displayName: 'My Font', fileName: 'custom-font-5000.ttf' });
  const restarted = restart();
  expect(restarted.current).toBe(AppFontFamily.system);
  await restarted.loadCurrent();
  expect(restarted.current).toEqual(font);
  await restarted.remove(font);
  expect([restarted.current, restarted.imported, files.files.size]).toEqual([AppFontFamily.system, [], 0]);
  expect(preferences.has(listKey)).toBe(false);
});

test('a font file chosen once more takes the place of the first', async () => {
  await fonts.importFont(new File(['font'], 'Mine.ttf'));
  const later = new FontSettings(preferences, files, new FixedClock(9_000_000));
  await later.loadAll();
  const again = await later.importFont(new File(['font'], 'Mine.ttf'));
  expect([later.imported, files.files.size]).toEqual([[again], 1]);
});

test('an archive gives its font for running text', async () => {
  const archive = zipSync({
    'Font-Italic.ttf': strToU8('font italic'),
    '__MACOSX/._Font-Regular.ttf': strToU8('no font'),
    'fonts/Font-Regular.otf': strToU8('font regular'),
  });
  const font = await fonts.importFont(new File([archive], 'fonts.zip'));
  expect(font).toMatchObject({ displayName: 'Font-Regular', fileName: 'custom-font-5000.otf' });
});

test.each([
  ['a file that is no font', new File(['text'], 'notes.ttf')],
  ['an archive without a font', new File([zipSync({ 'readme.txt': strToU8('font') })], 'fonts.zip')],
])('%s is refused and leaves nothing behind', async (_, file) => {
  await expect(fonts.importFont(file)).rejects.toThrow();
  expect([files.files.size, preferences.entries('').size]).toEqual([0, 0]);
});

test('a list from a backup cannot name files outside the fonts, and fonts without a file stay out of sight', async () => {
  const good = AppFontFamily.imported('Good', '.ttf', 1);
  const list = [
    good,
    { ...good, id: 'custom_imported:2', fileName: '../cards_v1.sqlite' },
    { id: 'custom_imported:3' },
  ];
  preferences.setText(listKey, JSON.stringify(list));
  expect(AppFontFamily.listFromText(preferences.getText(listKey))).toEqual([good]);
  await fonts.loadAll();
  expect(fonts.imported).toEqual([]);
  files.files.set('custom-font-1.ttf', new Blob(['font']));
  await fonts.loadAll();
  expect(fonts.imported).toEqual([good]);
});

test('a recommended font is fetched and used, also after a restart, unless another one was chosen meanwhile', async () => {
  const [rounded, serif] = fonts.recommended;
  if (!rounded || !serif) throw new Error('No font is recommended');
  await fonts.download(rounded, () => {});
  const restarted = restart();
  await restarted.loadCurrent();
  expect(restarted.current).toBe(rounded);

  const download = fonts.download(serif, () => {});
  fonts.select(AppFontFamily.system);
  await download;
  expect([fonts.current, fonts.sizeOf(serif)]).toEqual([AppFontFamily.system, 4]);

  await fonts.remove(serif);
  files.fetched = 'damaged';
  await expect(fonts.download(serif, () => {})).rejects.toThrow();
  expect([...files.files.keys()]).toEqual([rounded.fileName]);
});
