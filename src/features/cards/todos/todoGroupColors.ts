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
  const { length } = todoGroupPalette;
  return todoGroupPalette[((colorIndex % length) + length) % length] ?? todoGroupPalette[0];
}
