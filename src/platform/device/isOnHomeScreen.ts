/**
 * Whether an iPhone runs the app from its home screen, where it has notes of its own and no downloads. Null on all other
 * phones: there it makes no difference.
 */
export function isOnHomeScreen(): boolean | null {
  return (navigator as Navigator & { readonly standalone?: boolean }).standalone ?? null;
}
