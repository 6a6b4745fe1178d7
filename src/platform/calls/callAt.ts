import { minuteMillis } from '../time/durations';

const longestWaitMillis = minuteMillis;

/**
 * Calls at a moment in milliseconds since 1970. It looks at the device's clock once a minute and whenever the app comes back
 * into sight: timers stand still while a device sleeps, know nothing of a newly set clock, and fire at once when they are
 * longer than 24.8 days. Gives the function that cancels.
 */
export function callAt(moment: number, work: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    clearTimeout(timer);
    const rest = moment - Date.now();
    timer = setTimeout(look, Math.min(Math.max(rest, 0), longestWaitMillis));
  };
  const look = () => {
    if (Date.now() < moment) return wait();
    cancel();
    work();
  };
  const cancel = () => {
    clearTimeout(timer);
    globalThis.removeEventListener?.('visibilitychange', wait); // Only pages have it.
  };
  globalThis.addEventListener?.('visibilitychange', wait);
  wait();
  return cancel;
}
