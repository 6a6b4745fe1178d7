export type Plane = Float32Array<ArrayBuffer>;

export interface Edges {
  readonly width: number;
  readonly height: number;
  /** How light each pixel of the photo is, from 0 to 1. */
  readonly light: Plane;
}

/**
 * Lets a rough mask follow the edges of its photo. Gives a slope and a start for each place, so that
 * `slope * light + start` is the mask there, also in the same photo with more pixels.
 */
export function alignToEdges(mask: Plane, { width, height, light }: Edges, radius: number, softness: number) {
  const mean = (plane: Plane) => meanAround(plane, width, height, radius);
  const [meanLight, meanMask] = [mean(light), mean(mask)];
  const meanSquare = mean(light.map((value) => value * value));
  const meanProduct = mean(light.map((value, pixel) => value * at(mask, pixel)));
  const slopes = meanLight.map((value, pixel) => {
    const spread = at(meanSquare, pixel) - value * value;
    return (at(meanProduct, pixel) - value * at(meanMask, pixel)) / (spread + softness);
  });
  const starts = meanMask.map((value, pixel) => value - at(slopes, pixel) * at(meanLight, pixel));
  return { slopes: mean(slopes), starts: mean(starts) };
}

export function at(plane: Plane, pixel: number): number {
  return plane[pixel] ?? 0;
}

function meanAround(plane: Plane, width: number, height: number, radius: number): Plane {
  const rows = new Float32Array(plane.length);
  const means = new Float32Array(plane.length);
  for (let y = 0; y < height; y++) slide(plane, rows, y * width, 1, width, radius);
  for (let x = 0; x < width; x++) slide(rows, means, x, width, height, radius);
  return means;
}

/** The mean of each value of one line and its neighbours. */
function slide(from: Plane, to: Plane, start: number, step: number, length: number, radius: number): void {
  let [sum, count] = [0, 0];
  for (let place = -radius; place < length; place++) {
    const [entering, leaving] = [place + radius, place - radius - 1];
    if (entering < length) {
      sum += at(from, start + entering * step);
      count++;
    }
    if (leaving >= 0) {
      sum -= at(from, start + leaving * step);
      count--;
    }
    if (place >= 0) to[start + place * step] = sum / count;
  }
}
