import { alignToEdges, at, type Edges, type Plane } from './alignToEdges';

/** Pixels as a canvas gives them. */
type Pixels = Pick<ImageData, 'width' | 'height' | 'data'>;

const rounds = 10;
/** Of the photo. */
const leastPart = 0.01;
/** How much the colours of a subject differ from those around it: as the logarithm of how often they are found there. */
const leastContrast = 0.5;
/** Of each colour channel. */
const shades = 16;

/**
 * Finds the subject of a small photo: 1 for each of its pixels, 0 around it. Takes it to be near the middle, and learns
 * its colours and those around it by turns. Null when nothing stands out.
 */
export function subjectMask({ width, height, data }: Pixels, edges: Edges): Plane | null {
  const nearness = nearnessToMiddle(width, height);
  const colours = Uint16Array.from(nearness, (_, pixel) => {
    const [red = 0, green = 0, blue = 0] = data.subarray(pixel * 4, pixel * 4 + 3);
    return ((red >> 4) * shades + (green >> 4)) * shades + (blue >> 4);
  });
  const radius = Math.max(2, Math.round(Math.min(width, height) * 0.03));
  let mask = nearness;
  for (let round = 0; round < rounds; round++) {
    const likeness = subjectColours(colours, mask);
    const trust = 0.95 - 0.05 * round; // The better the colours are known, the less the place counts.
    const guess = nearness.map((near, pixel) => {
      const colour = at(likeness, colours[pixel] ?? 0);
      return 1 / (1 + Math.exp(-1.2 * colour - trust * Math.log(near / (1 - near))));
    });
    const { slopes, starts } = alignToEdges(guess, edges, radius, 0.002);
    mask = guess.map((_, pixel) => within(at(slopes, pixel) * at(edges.light, pixel) + at(starts, pixel)));
  }
  const subject = largestPart(mask, width, height);
  const likeness = subjectColours(colours, subject);
  const sum = (values: Plane) => values.reduce((total, value) => total + value, 0);
  const contrast = sum(subject.map((part, pixel) => part * at(likeness, colours[pixel] ?? 0))) / sum(subject);
  return sum(subject) > subject.length * leastPart && contrast > leastContrast ? subject : null;
}

export function within(part: number): number {
  return Math.min(1, Math.max(0, part));
}

function nearnessToMiddle(width: number, height: number): Plane {
  return new Float32Array(width * height).map((_, pixel) => {
    const x = ((pixel % width) + 0.5) / width - 0.5;
    const y = (Math.floor(pixel / width) + 0.5) / height - 0.5;
    const distance = 4 * (x * x + (y > 0 ? 0.6 : 1) * y * y); // Many subjects stand on the lower edge.
    return 0.03 + 0.75 * Math.exp(-1.2 * distance ** 1.5);
  });
}

/** For each colour, how much more often the subject has it than its surroundings: a logarithm. */
function subjectColours(colours: Uint16Array, mask: Plane): Plane {
  const [inside, outside] = [new Float32Array(shades ** 3), new Float32Array(shades ** 3)];
  let size = 0;
  for (const [pixel, colour] of colours.entries()) {
    inside[colour] = at(inside, colour) + at(mask, pixel);
    outside[colour] = at(outside, colour) + 1 - at(mask, pixel);
    size += at(mask, pixel);
  }
  const [own, other] = [spread(inside), spread(outside)];
  const share = (plane: Plane, colour: number, total: number) => at(plane, colour) / total + 1e-7;
  return own.map((_, colour) => Math.log(share(own, colour, size) / share(other, colour, mask.length - size)));
}

/** Lets each colour count for those that look almost like it. */
function spread(counts: Plane): Plane {
  let result = counts;
  for (const step of [1, shades, shades * shades]) {
    const before = result;
    result = before.map((count, colour) => {
      const shade = Math.floor(colour / step) % shades;
      const darker = shade > 0 ? at(before, colour - step) : count;
      const lighter = shade < shades - 1 ? at(before, colour + step) : count;
      return count / 2 + (darker + lighter) / 4;
    });
  }
  return result;
}

/** Without crumbs around it and holes in it. */
function largestPart(mask: Plane, width: number, height: number): Plane {
  const parts = connectedParts(width, height, (pixel) => at(mask, pixel) > 0.5);
  const largest = new Set(parts.reduce((most, part) => (part.length > most.length ? part : most), []));
  const isAtEdge = (pixel: number) =>
    pixel % width === 0 || pixel % width === width - 1 || pixel < width || pixel >= width * (height - 1);
  const result = new Float32Array(mask.length).fill(largest.size > 0 ? 1 : 0);
  for (const part of connectedParts(width, height, (pixel) => !largest.has(pixel))) {
    if (part.some(isAtEdge)) for (const pixel of part) result[pixel] = 0;
  }
  return result;
}

function connectedParts(width: number, height: number, belongs: (pixel: number) => boolean): readonly number[][] {
  const isSeen = new Uint8Array(width * height);
  const parts: number[][] = [];
  for (let start = 0; start < isSeen.length; start++) {
    if (isSeen[start] || !belongs(start)) continue;
    const part = [start];
    isSeen[start] = 1;
    for (const pixel of part) {
      const column = pixel % width;
      const sides = [column > 0 ? pixel - 1 : -1, column < width - 1 ? pixel + 1 : -1, pixel - width, pixel + width];
      for (const side of sides) {
        if (side < 0 || side >= isSeen.length || isSeen[side] || !belongs(side)) continue;
        isSeen[side] = 1;
        part.push(side); // The loop goes on with it.
      }
    }
    parts.push(part);
  }
  return parts;
}
