export type Rgb = `#${string}`;

/** `amount` of 0 gives the first colour, 1 the second. */
export function mixColors(from: string, to: string, amount: number): Rgb {
  const target = channels(to);
  const mixed = channels(from).map((value, index) => Math.round(value + ((target[index] ?? value) - value) * amount));
  return `#${mixed.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
}

/** From 1 (the same) to 21 (black on white); text needs 4.5. */
export function contrastRatio(one: string, other: string): number {
  return luminanceRatio(luminance(one), luminance(other));
}

function luminanceRatio(one: number, other: number): number {
  return (Math.max(one, other) + 0.05) / (Math.min(one, other) + 0.05);
}

/** The colour itself when it can be read on all the grounds, else the nearest tone of it towards `end` that can. */
export function readableColor(color: string, end: '#000000' | '#ffffff', grounds: readonly string[]): Rgb {
  const steps = 50;
  const luminances = grounds.map(luminance);
  for (let step = 0; step < steps; step++) {
    const candidate = mixColors(color, end, step / steps);
    const own = luminance(candidate);
    if (luminances.every((ground) => luminanceRatio(own, ground) >= 4.5)) return candidate;
  }
  return end;
}

/** Relative luminance as WCAG defines it. */
function luminance(color: string): number {
  const [red = 0, green = 0, blue = 0] = channels(color).map((value) => {
    const part = value / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function channels(color: string): number[] {
  return [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16));
}
