import './tokens.css';
import './text.css';
import './base.css';
import { firstFrameStorage } from '#platform';
import type { AppColorPalette } from './AppColorPalette';
import { type Brightness, type ColorRole, type ThemeColors, themeColors } from './themeColors';

export type AppThemePreference = 'system' | 'light' | 'dark';

const storageKey = 'first_frame_colors';
const brightnesses = ['light', 'dark'] as const;
/** Browsers that darken pages by themselves make some of the light colours unreadable; `only` keeps them from it. */
const colorSchemes = { system: 'light dark', light: 'only light', dark: 'dark' };
/** For what is no colour, such as a picture that only the dark app shows. */
const darkRules = {
  system: '@media (prefers-color-scheme:dark){:root{--dark:1}}',
  light: '',
  dark: ':root{--dark:1}',
};

/** True when the first frame came in the colours of the last start. */
export function hasFirstColors(): boolean {
  return firstFrameStorage.get(storageKey) !== null;
}

/** Gives the page its colours and keeps them for `firstFrame.js`, which shows them before the app is loaded. */
export function applyTheme(palette: AppColorPalette, preference: AppThemePreference): void {
  const colors = { light: themeColors(palette, 'light'), dark: themeColors(palette, 'dark') };
  const css = rootRule(colors, preference) + darkRules[preference];
  // Mostly the first frame shows the same already; setting it again would style the whole page anew.
  if (css !== firstFrameStorage.get(storageKey) || document.adoptedStyleSheets.length === 0) {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(css);
    document.adoptedStyleSheets = [sheet];
    firstFrameStorage.set(storageKey, css);
  }
  for (const meta of document.querySelectorAll('meta[name=theme-color]')) meta.remove();
  for (const brightness of preference === 'system' ? brightnesses : [preference]) {
    const media = preference === 'system' ? `(prefers-color-scheme:${brightness})` : 'all';
    const meta = document.createElement('meta');
    document.head.append(Object.assign(meta, { name: 'theme-color', media, content: colors[brightness].background }));
  }
}

/** Any part of the page can take the other colours with `color-scheme` alone. */
function rootRule(colors: Readonly<Record<Brightness, ThemeColors>>, preference: AppThemePreference): string {
  const roles = Object.entries(colors.light).map(([role, light]) => {
    return `--color-${role}:light-dark(${light},${colors.dark[role as ColorRole]})`;
  });
  return `:root{color-scheme:${colorSchemes[preference]};${roles.join(';')}}`;
}
