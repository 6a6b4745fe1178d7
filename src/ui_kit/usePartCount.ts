import { useEffect, useState } from 'preact/hooks';

/** How much of a page to draw: one part more after each pause, in which a slow phone can do something else. */
export function usePartCount(total: number, pauseMillis = 0): number {
  const [count, setCount] = useState(1);
  useEffect(() => {
    if (count === total) return undefined;
    const timer = setTimeout(setCount, pauseMillis, count + 1);
    return () => clearTimeout(timer);
  }, [count, total, pauseMillis]);
  return count;
}
