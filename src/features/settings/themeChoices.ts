import system from 'icon:f7:circle-lefthalf-fill';
import dark from 'icon:f7:moon';
import light from 'icon:f7:sun-max';
import { allTexts } from '#l10n/later';
import type { IconShape } from '#ui_kit';
import type { AppThemePreference } from '#ui_kit/theme';

interface ThemeChoice {
  readonly value: AppThemePreference;
  readonly label: string;
  readonly icon: IconShape;
}

export function themeChoices(): readonly ThemeChoice[] {
  const t = allTexts.value;
  return [
    { value: 'system', label: t.followSystem, icon: system },
    { value: 'light', label: t.appearanceLight, icon: light },
    { value: 'dark', label: t.appearanceDark, icon: dark },
  ];
}
