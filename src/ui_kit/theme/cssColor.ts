import type { Rgb } from './colorMath';

/** A stored colour, 0xAARRGGBB, as style sheets write it. */
export function cssColor(argb: number): Rgb {
  return `#${(argb & 0xffffff).toString(16).padStart(6, '0')}`;
}
