/** Some phones take camera and microphone away once their screen goes dark. */
export function keepScreenOn(signal: AbortSignal): void {
  const request = async () => {
    if (document.visibilityState !== 'visible') return;
    const lock = await navigator.wakeLock?.request('screen').catch(() => null); // A phone short of power refuses.
    if (signal.aborted) void lock?.release();
    else signal.addEventListener('abort', () => void lock?.release(), { once: true });
  };
  document.addEventListener('visibilitychange', request, { signal }); // The lock ends with every look at another app.
  void request();
}
