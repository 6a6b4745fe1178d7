/** In pixels a second; a slower finger only looks what is there. */
const flingSpeed = 260;
/** Only how it was at last counts, in milliseconds. */
const memory = 100;

/**
 * Where a finger that lets go turns the pages: 1 to those on the right, -1 to those on the left, 0 nowhere. Without a
 * fling they turn when the other page already fills more than half of the width.
 */
export function turnOf(
  trail: readonly { readonly x: number; readonly time: number }[],
  endedAt: number,
  width: number,
): 1 | -1 | 0 {
  const [first, before, last] = [trail[0], trail.at(-2), trail.at(-1)];
  if (!first || !before || !last) return 0;
  const from = trail.find(({ time }) => time >= last.time - memory && time < last.time) ?? before;
  const hasRested = endedAt - last.time > memory;
  const speed = hasRested ? 0 : ((last.x - from.x) * 1000) / Math.max(1, last.time - from.time);
  if (Math.abs(speed) >= flingSpeed) return speed > 0 ? -1 : 1;
  const moved = last.x - first.x;
  return Math.abs(moved) > width / 2 ? (moved > 0 ? -1 : 1) : 0;
}
