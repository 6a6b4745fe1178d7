/** How strongly a card's own picture shows; unusable numbers give the usual strength. */
export function clampAppearanceFractionDefaultHigh(fraction: number | null): number {
  return clampFraction(fraction, 0.66);
}

/** The same for a built-in picture. */
export function clampAppearanceFractionDefaultLow(fraction: number | null): number {
  return clampFraction(fraction, 0.38);
}

function clampFraction(fraction: number | null, usual: number): number {
  return fraction !== null && Number.isFinite(fraction) ? Math.min(Math.max(fraction, 0.18), 1) : usual;
}
