import { afterAll, expect, test, vi } from 'vitest';
import { showLocale } from '#l10n';
import { englishSample } from './englishSample';
import { widgetSample } from './WidgetSample';

vi.stubGlobal('localStorage', { setItem: () => {} });
afterAll(() => showLocale('en'));

/** How many texts there are at each place. */
function shapeOf(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(shapeOf);
  return typeof value === 'object'
    ? Object.entries(Object(value)).map(([key, part]) => [key, shapeOf(part)])
    : typeof value;
}

test.each([
  ['zh-Hans', '点“小组件”。'],
  ['zh-Hant', '點「小工具」。'],
  ['ja', 'ウィジェットをタップします。'],
  ['ko', '위젯을 누르세요.'],
  ['de', 'Tap Widgets.'],
  ['ar', 'Tap Widgets.'],
] as const)('the pictures of widgets are whole in %s', async (locale, step) => {
  await showLocale(locale);
  expect(widgetSample().addingSteps[1]).toBe(step);
  expect(shapeOf(widgetSample())).toEqual(shapeOf(englishSample));
});
