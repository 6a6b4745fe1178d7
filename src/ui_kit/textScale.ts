/** How much larger than usual the user reads: 2 for texts of double size. */
export function textScale(): number {
  return Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16;
}
