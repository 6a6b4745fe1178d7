import './tokens.css';
import './text.css';
import './base.css';
import type { AppColorPalette } from './AppColorPalette';
import { type Brightness, themeColors } from './themeColors';

export type AppThemePreference = 'system' | 'light' | 'dark';

/** Gives the page its colours and keeps them for `public/firstFrame.js`, which shows them before the app is loaded. */
export function applyTheme(palette: AppColorPalette, preference: AppThemePreference): void {
  const css = themeStyleSheet(palette, preference);
  const colors = new CSSStyleSheet();
  colors.replaceSync(css);
  document.adoptedStyleSheets = [colors];
  document.querySelector('meta[name=theme-color]')?.remove();
  const background = getComputedStyle(document.documentElement).getPropertyValue('--color-background');
  document.head.append(Object.assign(document.createElement('meta'), { name: 'theme-color', content: background }));
  localStorage.setItem('first_frame_colors', css);
}

function themeStyleSheet(palette: AppColorPalette, preference: AppThemePreference): string {
  if (preference !== 'system') return rootRule(palette, preference);
  return `${rootRule(palette, 'light')}@media (prefers-color-scheme:dark){${rootRule(palette, 'dark')}}`;
}

function rootRule(palette: AppColorPalette, brightness: Brightness): string {
  const roles = Object.entries(themeColors(palette, brightness)).map(([role, color]) => `--color-${role}:${color}`);
  return `:root{color-scheme:${brightness};--dark:${brightness === 'dark' ? 1 : 0};${roles.join(';')}}`;
}
