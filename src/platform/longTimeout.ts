const longestMillis = 2 ** 31 - 1;

/** `setTimeout` for any delay: browsers fire at once when it is longer than 24.8 days. Gives the function that cancels. */
export function longTimeout(work: () => void, millis: number): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const wait = (rest: number) => {
    const step = Math.min(rest, longestMillis);
    timer = setTimeout(() => (rest > step ? wait(rest - step) : work()), step);
  };
  wait(millis);
  return () => clearTimeout(timer);
}
