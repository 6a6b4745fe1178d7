const patienceMillis = 1000;

/** Waits until the user sees what the page is now. A page that nobody sees does not paint; there it ends after a while. */
export function nextPaint(): Promise<void> {
  return new Promise((resolve) => {
    if (!('requestAnimationFrame' in globalThis)) return resolve();
    const timer = setTimeout(resolve, patienceMillis);
    requestAnimationFrame(() => {
      clearTimeout(timer);
      setTimeout(resolve);
    });
  });
}
