import { splitAtMatches } from '#ui_kit';

/** Where a text holds what is searched. Behind the last find comes the first one again, and before that the last. */
export function placeOfFind(
  text: string,
  query: string,
  number: number,
): { readonly start: number; readonly end: number } | null {
  const parts = splitAtMatches(text, query);
  const finds = (parts.length - 1) / 2;
  if (finds === 0) return null;
  const before = 2 * (((number % finds) + finds) % finds) + 1;
  const start = parts.slice(0, before).join('').length;
  return { start, end: start + (parts[before]?.length ?? 0) };
}
