const longestWaitMillis = 60_000;

/**
 * Calls at a moment in milliseconds since 1970. It looks at the device's clock once a minute: timers stand still while a
 * computer sleeps, know nothing of a newly set clock, and fire at once when they are longer than 24.8 days. Gives the
 * function that cancels.
 */
export function callAt(moment: number, work: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    const rest = moment - Date.now();
    timer = setTimeout(() => (Date.now() < moment ? wait() : work()), Math.min(Math.max(rest, 0), longestWaitMillis));
  };
  wait();
  return () => clearTimeout(timer);
}
