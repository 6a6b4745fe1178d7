/** Colours that older versions stored instead of a place in the palette. */
const legacyColors = [0xfff28b82, 0xfffbcb83, 0xfffff475, 0xffccff90, 0xffa7ffeb, 0xffcbf0f8, 0xffd7aefb, 0xfffdcfe8];

/** The palette index 0 to 11 of a stored card colour; 0 is no colour. */
export function normalizeCardColorIndex(colorValue: number): number {
  if (colorValue > 11) return legacyColors.indexOf(colorValue) + 1;
  return Math.max(0, colorValue);
}

/** A palette index 1 to 8 out of any number, for colours picked at random. */
export function paletteIndexFromNumber(number: number): number {
  return (Math.abs(number) % 8) + 1;
}
