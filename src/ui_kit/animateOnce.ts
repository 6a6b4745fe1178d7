/** A short movement from a script, which people who want little motion do not see. */
export function animateOnce(
  element: Element,
  keyframes: PropertyIndexedKeyframes,
  duration: number,
  composite: CompositeOperation = 'replace',
): void {
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
  element.animate(keyframes, { duration, easing: 'ease-out', composite });
}
