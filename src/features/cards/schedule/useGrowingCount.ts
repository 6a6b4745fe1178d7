import { useEffect, useState } from 'preact/hooks';

/** A phone shows no more at first. */
const screenful = 8;
/** By then the page with the list has come to rest. */
const settlingMillis = 300;

/**
 * How much of a long list to draw: what is seen comes at once, the rest in portions between which a slow phone can move.
 * A list that is out of sight waits with the rest.
 */
export function useGrowingCount(total: number, isShown = true): number {
  const [count, setCount] = useState(screenful);
  useEffect(() => {
    if (count >= total || !isShown) return undefined;
    const timer = setTimeout(setCount, count === screenful ? settlingMillis : 0, count + screenful);
    return () => clearTimeout(timer);
  }, [count, total, isShown]);
  return count;
}
