import './tokens.css';
import './text.css';
import './base.css';
import type { AppColorPalette } from './AppColorPalette';
import { type Brightness, type ThemeColors, themeColors } from './themeColors';

export type AppThemePreference = 'system' | 'light' | 'dark';

const storageKey = 'first_frame_colors';

/** True when the first frame came in the colours of the last start. */
export function hasFirstColors(): boolean {
  return localStorage.getItem(storageKey) !== null;
}

/** Gives the page its colours and keeps them for `public/firstFrame.js`, which shows them before the app is loaded. */
export function applyTheme(palette: AppColorPalette, preference: AppThemePreference): void {
  const brightnesses: readonly Brightness[] = preference === 'system' ? ['light', 'dark'] : [preference];
  const themes = brightnesses.map((brightness) => {
    const media = preference === 'system' ? `(prefers-color-scheme:${brightness})` : 'all';
    return { media, brightness, colors: themeColors(palette, brightness) };
  });
  const css = themes.map(({ media, ...theme }) => `@media ${media}{${rootRule(theme)}}`).join('');
  // Mostly the first frame shows the same already; setting it again would style the whole page anew.
  if (css !== localStorage.getItem(storageKey)) {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(css);
    document.adoptedStyleSheets = [sheet];
    localStorage.setItem(storageKey, css);
  }
  for (const meta of document.querySelectorAll('meta[name=theme-color]')) meta.remove();
  for (const { media, colors } of themes) {
    const meta = document.createElement('meta');
    document.head.append(Object.assign(meta, { name: 'theme-color', media, content: colors.background }));
  }
}

function rootRule({ brightness, colors }: { readonly brightness: Brightness; readonly colors: ThemeColors }): string {
  const roles = Object.entries(colors).map(([role, color]) => `--color-${role}:${color}`);
  return `:root{color-scheme:${brightness};--dark:${brightness === 'dark' ? 1 : 0};${roles.join(';')}}`;
}
