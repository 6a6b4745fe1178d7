export const todoGroupPalette = [
  '#5b9e97',
  '#8982be',
  '#9a8778',
  '#5e80b2',
  '#72965e',
  '#b58548',
  '#e89858',
  '#f3a0b4',
] as const;

/** Other phones may store any whole number; colours repeat then. */
export function todoGroupColor(colorIndex: number | null): string {
  if (colorIndex === null) return 'color-mix(in srgb, var(--color-on-surface) 22%, transparent)';
  return todoGroupPalette[placeInPalette(colorIndex)] ?? todoGroupPalette[0];
}

/** The first colour from a place on that no group has; the one at that place when all are taken. */
export function freeTodoGroupColor(from: number, taken: readonly (number | null)[]): number {
  const takenPlaces = new Set(taken.map((index) => index !== null && placeInPalette(index)));
  const places = Array.from(todoGroupPalette, (_, step) => placeInPalette(from + step));
  return places.find((place) => !takenPlaces.has(place)) ?? placeInPalette(from);
}

function placeInPalette(colorIndex: number): number {
  const { length } = todoGroupPalette;
  return ((colorIndex % length) + length) % length;
}
