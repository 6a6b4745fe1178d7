import { signal } from '@preact/signals';
import type { Clock, DownloadProgress, FontFiles, Preferences } from '#platform';
import { AppFontFamily } from './AppFontFamily';
import { readFontFile } from './readFontFile';
import { type RecommendedFont, recommendedFonts } from './recommendedFonts';

const selectedKey = 'app_font_family_v1';
const importedKey = 'custom_fonts_v2';

/** The font of the app, and those that the user brought to choose from. */
export class FontSettings {
  /** Sizes in bytes of the fonts that the page can draw, by id. */
  private readonly sizes = signal<ReadonlyMap<string, number>>(new Map());

  constructor(
    private readonly preferences: Preferences,
    private readonly files: FontFiles,
    private readonly clock: Clock,
  ) {}

  /** The chosen font, or the device's own while that one cannot be drawn. */
  get current(): AppFontFamily {
    const id = this.preferences.getText(selectedKey);
    return this.known.find((font) => font.id === id && this.sizes.value.has(font.id)) ?? AppFontFamily.system;
  }

  /** The user's own fonts, newest first. One whose file is on another device only is left out. */
  get imported(): readonly AppFontFamily[] {
    return this.stored.filter(({ id }) => this.sizes.value.has(id));
  }

  sizeOf(font: AppFontFamily): number | null {
    return this.sizes.value.get(font.id) ?? null;
  }

  /** Before the first page is shown. */
  async loadCurrent(): Promise<void> {
    const id = this.preferences.getText(selectedKey);
    await this.load(this.known.filter((font) => font.id === id));
  }

  async loadAll(): Promise<void> {
    await this.load(this.known);
  }

  /** Those that this build can fetch. `sizeOf` tells which of them are here. */
  get recommended(): readonly RecommendedFont[] {
    return this.files.canFetch ? recommendedFonts : [];
  }

  /** Fetches a recommended font and uses it at once, unless another one was chosen meanwhile. */
  async download(font: RecommendedFont, onProgress: DownloadProgress): Promise<void> {
    const before = this.current.id;
    await this.files.fetch(font.fileName, onProgress);
    await this.load([font], 'strictly').catch(async (error) => {
      await this.files.remove(font.fileName); // The next try fetches it anew.
      throw error;
    });
    if (this.current.id === before) this.select(font);
  }

  select(font: AppFontFamily): void {
    if (font.id !== this.current.id) this.preferences.setText(selectedKey, font.id);
  }

  /** Takes a font file, or an archive with one, and uses it at once. Fails, and keeps nothing, when it is no font. */
  async importFont(file: File): Promise<AppFontFamily> {
    const { displayName, extension, content } = await readFontFile(file);
    const millis = Math.floor(this.clock.nowMicros() / 1000);
    const font = AppFontFamily.imported(displayName || 'Custom Font', extension, millis);
    const fileName = font.fileName ?? '';
    const twin = this.stored.find((other) => {
      return other.displayName === font.displayName && this.sizeOf(other) === content.size;
    });
    try {
      await this.files.add(fileName, content);
      await this.load([font], 'strictly');
    } catch (error) {
      await this.files.remove(fileName).catch(() => {});
      throw error;
    }
    this.preferences.setText(importedKey, AppFontFamily.listToText([font, ...this.stored]));
    this.select(font);
    if (twin) await this.remove(twin); // The same file, chosen once more.
    return font;
  }

  async remove(font: AppFontFamily): Promise<void> {
    if (font.id === this.current.id) this.select(AppFontFamily.system);
    if (font.fileName) await this.files.remove(font.fileName);
    this.sizes.value = new Map([...this.sizes.value].filter(([id]) => id !== font.id));
    const rest = this.stored.filter(({ id }) => id !== font.id);
    if (rest.length > 0) this.preferences.setText(importedKey, AppFontFamily.listToText(rest));
    else this.preferences.remove(importedKey);
  }

  private get known(): readonly AppFontFamily[] {
    return [...recommendedFonts, ...this.stored];
  }

  private get stored(): readonly AppFontFamily[] {
    return AppFontFamily.listFromText(this.preferences.getText(importedKey));
  }

  private async load(fonts: readonly AppFontFamily[], isStrict?: 'strictly'): Promise<void> {
    const loads = fonts.map(async ({ id, family, fileName }) => {
      const size = await this.files.use(fileName ?? '', family ?? '').catch((error) => {
        if (isStrict) throw error;
        return null; // One damaged file never hides the other fonts.
      });
      return size === null ? null : ([id, size] as const);
    });
    const loaded = (await Promise.all(loads)).filter((entry) => entry !== null);
    this.sizes.value = new Map([...this.sizes.value, ...loaded]);
  }
}
