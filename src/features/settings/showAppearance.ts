import { effect } from '@preact/signals';
import { applyTheme, hasFirstColors } from '#ui_kit/theme';
import type { AppearanceSettings } from './AppearanceSettings';
import type { FontSettings } from './FontSettings';
import type { GlassSettings } from './GlassSettings';
import type { InteractionSettings } from './InteractionSettings';

/** To work out all colours takes longer than to draw the first cards. */
const settlingMillis = 1000;

/** Keeps the look and the motion of the page in step with the settings. */
export function showAppearance(
  appearance: AppearanceSettings,
  fonts: FontSettings,
  glass: GlassSettings,
  interaction: InteractionSettings,
): void {
  const root = document.documentElement;
  const show = () => applyTheme(appearance.palette, appearance.themePreference);
  let isFirst = true;
  effect(() => {
    void [appearance.palette, appearance.themePreference];
    if (isFirst && hasFirstColors()) setTimeout(show, settlingMillis);
    else if (isFirst || !document.startViewTransition) show();
    else document.startViewTransition(show); // New colours fade in.
    isFirst = false;
  });
  effect(() => {
    const { family } = fonts.current;
    if (family) root.style.setProperty('--font-family', `${family}, system-ui, sans-serif`);
    else root.style.removeProperty('--font-family');
  });
  effect(() => {
    root.dataset.pageMotion = interaction.navTransitionsEnabled ? 'on' : 'off';
  });
  effect(() => {
    root.dataset.motionLevel = glass.motionLevel;
    if (glass.enabled) root.dataset.glass = glass.visualStyle;
    else delete root.dataset.glass;
  });
}
