import { useEffect, useState } from 'preact/hooks';

/** A phone shows no more at first. */
const screenful = 8;
/** So much a slow phone draws between two frames. */
const portion = 4;
/** By then the page with the list has come to rest. */
const settlingMillis = 300;

/**
 * How much of a long list to draw: what is seen comes at once, the rest later, all in portions between which a slow phone
 * can move. A list that is out of sight waits with the rest.
 */
export function useGrowingCount(total: number, isShown = true): number {
  const [count, setCount] = useState(0);
  useEffect(() => {
    if (count >= total || (count >= screenful && !isShown)) return undefined;
    const timer = setTimeout(setCount, count === screenful ? settlingMillis : 0, count + portion);
    return () => clearTimeout(timer);
  }, [count, total, isShown]);
  return count;
}
