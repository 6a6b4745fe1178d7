import { expect, test } from 'vitest';
import type { Preferences } from '#platform';
import { previewedLinks } from './previewedLinks';

const preferences = (isEnabled: boolean | null) => ({ getBoolean: () => isEnabled }) as unknown as Preferences;
const many = Array.from({ length: 7 }, (_, index) => `https://a.org/${index}`);

test.each([
  ['see example.com and https://a.org/x https://a.org/x', ['https://example.com', 'https://a.org/x']],
  ['me@example.org ftp://example.org', []],
  [many.join(' '), many.slice(0, 5)],
])('of "%s" these get a preview: %j', (text, links) => {
  expect(previewedLinks(text, preferences(null))).toEqual(links);
  expect(previewedLinks(text, preferences(false))).toEqual([]);
});
