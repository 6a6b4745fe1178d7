import { computed, effect, type ReadonlySignal, signal } from '@preact/signals';

/** Whether it has been true for so many seconds. A phone that sleeps meanwhile counts none. */
export function isLong(isTrue: ReadonlySignal<boolean>, most: number): ReadonlySignal<boolean> {
  const seconds = signal(0);
  effect(() => {
    seconds.value = 0;
    if (!isTrue.value) return;
    const timer = setInterval(() => {
      seconds.value = Math.min(seconds.peek() + 1, most);
    }, 1000);
    return () => clearInterval(timer);
  });
  return computed(() => seconds.value === most);
}
