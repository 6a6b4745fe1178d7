/**
 * A mouse with a plain wheel also reaches what goes on only sideways, unless the wheel moves something else there. What
 * snaps into place stays: the smallest step of a touchpad would turn a whole page.
 */
export function scrollSideways({ target, deltaX, deltaY, shiftKey, ctrlKey }: WheelEvent): void {
  if (deltaX || shiftKey || ctrlKey) return;
  let strip: Element | null = null;
  for (let part = target as Element | null; part; part = part.parentElement) {
    const { overflowX, overflowY, scrollSnapType } = getComputedStyle(part);
    if (part.scrollHeight > part.clientHeight && /auto|scroll/.test(overflowY)) return;
    const isStrip = /auto|scroll/.test(overflowX) && scrollSnapType === 'none';
    if (part.scrollWidth > part.clientWidth && isStrip) strip ??= part;
  }
  const ahead = strip && getComputedStyle(strip).direction === 'rtl' ? -1 : 1;
  strip?.scrollBy({ left: ahead * deltaY });
}
