import { shownLocale, texts } from '#l10n';
import type { AppFontFamily } from './AppFontFamily';
import { recommendedFonts } from './recommendedFonts';

export function fontName({ id, family, displayName }: AppFontFamily): string {
  if (!family) return texts.value.systemDefault;
  const recommended = shownLocale.value.startsWith('zh') && recommendedFonts.find((font) => font.id === id);
  return recommended ? recommended.localName : displayName;
}
