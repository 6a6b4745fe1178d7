import { hapticImpactIfEnabled } from '#ui_kit';

/** Lets the finger feel that its row is held, and the eye see it: not every phone vibrates. */
export function answerHold(_id: string, row: HTMLElement): void {
  hapticImpactIfEnabled();
  row.firstElementChild?.animate({ scale: [1, 1.04, 1] }, { duration: 240, easing: 'ease-out' });
}
