/** A colour as people choose it: hue in degrees, the rest from 0 to 1. */
export interface HsvColor {
  readonly hue: number;
  readonly saturation: number;
  readonly value: number;
}

/** Stored colours are whole numbers of the form 0xAARRGGBB. */
export const HsvColor = {
  fromArgb(argb: number): HsvColor {
    const [red = 0, green = 0, blue = 0] = [16, 8, 0].map((shift) => ((argb >>> shift) & 0xff) / 255);
    const value = Math.max(red, green, blue);
    const range = value - Math.min(red, green, blue);
    const sixth = range === 0 ? 0 : hueSixth(red, green, blue, value, range);
    return { hue: ((sixth + 6) % 6) * 60, saturation: value && range / value, value };
  },

  toArgb({ hue, saturation, value }: HsvColor): number {
    const part = (offset: number) => {
      const place = (offset + hue / 60) % 6;
      return Math.round(255 * (value - value * saturation * Math.max(0, Math.min(place, 4 - place, 1))));
    };
    return 0xff000000 + part(5) * 0x10000 + part(3) * 0x100 + part(1);
  },
};

function hueSixth(red: number, green: number, blue: number, value: number, range: number): number {
  if (value === red) return (green - blue) / range;
  return value === green ? (blue - red) / range + 2 : (red - green) / range + 4;
}
