import { useEffect, useState } from 'preact/hooks';

/** A phone shows no more at first. */
const screenful = 6;

/** How much of a long list to draw: what is seen comes at once, the rest in portions between which a slow phone can move. */
export function useGrowingCount(total: number): number {
  const [count, setCount] = useState(screenful);
  useEffect(() => {
    if (count >= total) return undefined;
    const timer = setTimeout(setCount, 0, count + screenful);
    return () => clearTimeout(timer);
  }, [count, total]);
  return count;
}
