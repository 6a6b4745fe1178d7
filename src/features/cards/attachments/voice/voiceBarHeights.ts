const unknownLevels = [0.28, 0.62, 0.42, 0.78, 0.36, 0.58, 0.46, 0.7];
const lowest = 0.18;

/** As many bars as there is room for, from 0.18 to 1, each as high as the loudest level that it stands for. */
export function voiceBarHeights(levels: readonly number[] | null, count: number): readonly number[] {
  const bars = Array.from({ length: count }, (_, index) => index);
  if (!levels?.length) return bars.map((index) => unknownLevels[index % unknownLevels.length] ?? lowest);
  return bars.map((index) => {
    const first = Math.floor((index * levels.length) / count);
    const end = Math.max(first + 1, Math.floor(((index + 1) * levels.length) / count));
    return Math.min(Math.max(lowest, ...levels.slice(first, end)), 1);
  });
}
