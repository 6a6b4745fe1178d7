import { expect, test } from 'vitest';
import { AppColorPalette } from './AppColorPalette';
import { contrastRatio } from './colorMath';
import { type ColorRole, themeColors } from './themeColors';

const grounds: ColorRole[] = ['background', 'surface', 'surface-sheet', 'surface-raised', 'surface-muted'];
const cardGrounds = Array.from({ length: 12 }, (_, index): ColorRole => `card-tint-${index}`);
const illustrations = ['food', 'books', 'cafe', 'travel', 'music', 'plants', 'wallet', 'home', 'corv_planner']
  .concat('corv_paint', 'corv_errands', 'corv_reading')
  .map((id): ColorRole => `illustration-${id}`);
const pairs: [text: ColorRole, grounds: ColorRole[]][] = [
  ['on-surface', [...grounds, ...cardGrounds, 'primary-container', 'error-container']],
  ['on-surface', illustrations],
  ['on-illustration-variant', illustrations],
  ['on-surface-variant', [...grounds, ...cardGrounds]],
  ['primary-text', [...grounds, 'primary-container']],
  ['tertiary-text', grounds],
  ['error', [...grounds, 'error-container']],
  ['on-primary', ['primary']],
  ['on-primary-container', ['primary-container']],
  ['on-error', ['error']],
  ['on-error-container', ['error-container']],
  ['on-inverse-surface', ['inverse-surface']],
  ['inverse-primary', ['inverse-surface']],
];

test('every text can be read on every ground, in all palettes, light and dark', () => {
  const unreadable = AppColorPalette.all.flatMap((palette) => {
    return (['light', 'dark'] as const).flatMap((brightness) => {
      const colors = themeColors(palette, brightness);
      return pairs.flatMap(([text, textGrounds]) => {
        const failing = textGrounds.filter(
          (ground) => !(contrastRatio(colors[text] ?? '', colors[ground] ?? '') >= 4.5),
        );
        return failing.map((ground) => `${palette.id} ${brightness}: ${text} on ${ground}`);
      });
    });
  });
  expect(AppColorPalette.all).toHaveLength(14);
  expect(unreadable).toEqual([]);
});

test('a palette is found by its exact stored form, anything else is the first one', () => {
  expect(AppColorPalette.parse('mint').light.primary).toBe('#77D0CA');
  expect(['Mint', '', null].map((id) => AppColorPalette.parse(id).id)).toEqual(Array(3).fill('fresh_teal'));
});
