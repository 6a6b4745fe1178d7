import { beforeEach, expect, test, vi } from 'vitest';
import { openMemorySql, type Preferences, PreferencesTable } from '#platform';
import { connectHaptics } from '#ui_kit';
import { AppColorPalette } from '#ui_kit/theme';
import { AddButtonSettings } from './AddButtonSettings';
import { AppearanceSettings } from './AppearanceSettings';
import { GlassSettings } from './GlassSettings';
import { InteractionSettings } from './InteractionSettings';

let preferences: Preferences;

beforeEach(async () => {
  preferences = new PreferencesTable(await openMemorySql());
});

function shownSettings() {
  const { palette, themePreference } = new AppearanceSettings(preferences);
  const { enabled, visualStyle, motionLevel } = new GlassSettings(preferences);
  const { hapticsEnabled, navTransitionsEnabled } = new InteractionSettings(preferences);
  return {
    palette: palette.id,
    themePreference,
    enabled,
    visualStyle,
    motionLevel,
    hapticsEnabled,
    navTransitionsEnabled,
  };
}

const firstStart = {
  palette: 'fresh_teal',
  themePreference: 'light',
  enabled: false,
  visualStyle: 'standard',
  motionLevel: 'standard',
  hapticsEnabled: true,
  navTransitionsEnabled: true,
};

test('the first start, and stored texts that mean nothing, give the default settings', () => {
  expect(shownSettings()).toEqual(firstStart);
  preferences.setText('app_color_palette', 'Mint');
  preferences.setText('app_theme_preference_v1', 'Dark');
  preferences.setText('liquid_glass_motion_level_v1', 'wild');
  expect(shownSettings()).toEqual(firstStart);
});

test('choices are stored under the keys that backups carry', () => {
  const appearance = new AppearanceSettings(preferences);
  appearance.setPalette(AppColorPalette.parse('rose_pink'));
  appearance.setThemePreference('dark');
  new GlassSettings(preferences).setGlassVisualStyle('clear');
  expect(Object.fromEntries(preferences.entries(''))).toEqual({
    app_color_palette: { type: 'text', value: 'rose_pink' },
    app_theme_preference_v1: { type: 'text', value: 'dark' },
    liquid_glass_visual_style_v1: { type: 'text', value: 'clear' },
  });
});

test('the haptics switch is felt: a last tap when it goes off, an impact when it is back on', () => {
  const haptics = { isAvailable: true, tap: vi.fn(), impact: vi.fn(), selection: vi.fn() };
  const interaction = new InteractionSettings(preferences);
  connectHaptics(haptics, () => interaction.hapticsEnabled);
  interaction.setHapticsEnabled(false);
  interaction.setHapticsEnabled(false);
  expect([haptics.tap, haptics.impact].map((spy) => spy.mock.calls.length)).toEqual([1, 0]);
  interaction.setHapticsEnabled(true);
  expect([haptics.tap, haptics.impact].map((spy) => spy.mock.calls.length)).toEqual([1, 1]);
});

const position = 'cards_add_button_position_v1';

test.each([
  ['a new user has the floating add button', {}, false, 'floatingDraggable'],
  ['whoever has cards keeps the one in the bar', {}, true, 'appBarTopRight'],
  ['whoever chose a theme keeps the one in the bar', { app_theme_preference_v1: 'dark' }, false, 'appBarTopRight'],
  ['a choice stays', { [position]: 'floatingDraggable' }, true, 'floatingDraggable'],
  ['a place of earlier versions is the bar', { [position]: 'bottomBarRight' }, false, 'appBarTopRight'],
])('%s', (_, stored, hasCards, expected) => {
  for (const [key, value] of Object.entries(stored)) preferences.setText(key, value);
  const addButton = new AddButtonSettings(preferences);
  preferences.setText('first_start_v1', 'The app has noted something by now.');
  addButton.decideAddButtonPosition(hasCards);
  expect(addButton.position).toBe(expected);
});

test('the floating add button stays on the screen and can be hit', () => {
  const addButton = new AddButtonSettings(preferences);
  preferences.setDouble('cards_add_button_floating_dx_v1', 0.2);
  expect(addButton.floatingOffset).toEqual({ dx: 1, dy: 1 }); // Half a place is none.
  preferences.setDouble('cards_add_button_floating_dy_v1', 1.4);
  preferences.setDouble('cards_add_button_floating_diameter_v1', 90);
  expect(addButton.floatingOffset).toEqual({ dx: 0.2, dy: 1 });
  expect(addButton.floatingDiameter).toBe(72);
});
