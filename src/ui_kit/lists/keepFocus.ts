/** Begins `keepFocusInList` once somebody comes to the list; most people only ever touch it. */
export function keepFocus(list: HTMLElement, signal: AbortSignal): void {
  const begin = async () => {
    const { keepFocusInList } = await import('./keepFocusInList');
    if (!signal.aborted) keepFocusInList(list, signal);
  };
  // An older version of the app may be gone from the server; the list works without it.
  list.addEventListener('focusin', () => void begin().catch(() => {}), { signal, once: true });
}
