import { type Preferences, Setting } from '#platform';
import { textSegments } from '#ui_kit';

const isEnabled = Setting.flag('link_preview_enabled_v1', true);
const mostLinks = 5;

/** The web addresses of a text that get a preview: none when the user wants no previews. */
export function previewedLinks(text: string, preferences: Preferences): readonly string[] {
  if (!isEnabled.read(preferences)) return [];
  const links = textSegments(text).flatMap(({ href = '' }) =>
    /^https?:/i.test(href) && URL.canParse(href) ? href : [],
  );
  return [...new Set(links)].slice(0, mostLinks);
}
