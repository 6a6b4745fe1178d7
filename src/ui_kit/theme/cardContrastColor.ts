import { contrastRatio, type Rgb } from './colorMath';

const [dark, light] = ['#2b2b2b', '#ffffff'] as const;

/** Text on a ground that the user chose freely: whichever of dark and white is easier to read. */
export function cardContrastColor(ground: string): Rgb {
  return contrastRatio(dark, ground) > contrastRatio(light, ground) ? dark : light;
}
