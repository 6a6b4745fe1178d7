/** The locale with today's codes ("in" becomes "id"), or null when the text is no locale. "_" counts as "-". */
export function canonicalLocale(tag: string): Intl.Locale | null {
  try {
    return new Intl.Locale(tag.trim().replaceAll('_', '-'));
  } catch {
    return null;
  }
}
