import { type ReadonlySignal, signal } from '@preact/signals';
import type { KeyboardInset } from '#platform';

const inset = signal(0);
const shift = signal(0);

/** What the keyboard covers of the page, in pixels; style sheets read `--keyboard-inset`. */
export const keyboardInset: ReadonlySignal<number> = inset;

/** How far the app moves down with the part that is seen. Otherwise its top bar would be out of sight while one writes. */
export const keyboardShift: ReadonlySignal<number> = shift;

/** `app` connects the device once. */
export function connectKeyboardInset(port: KeyboardInset): void {
  port.onChange((next, nextShift) => {
    shift.value = nextShift;
    const isOpenedOrClosed = inset.value > 0 !== next > 0;
    if (!isOpenedOrClosed && Math.abs(next - inset.value) < 0.5) return;
    inset.value = next;
    document.documentElement.style.setProperty('--keyboard-inset', `${next}px`);
  });
}

/** Where an element stands within the app, for what is placed beside it. */
export function boxInApp(element: Element): DOMRect {
  const { x, y, width, height } = element.getBoundingClientRect();
  return new DOMRect(x, y - shift.peek(), width, height);
}
