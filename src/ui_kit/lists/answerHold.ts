import { animateOnce, hapticImpactIfEnabled } from '#ui_kit';

/** Lets the finger feel that its row is held, and the eye see it: not every phone vibrates. */
export function answerHold(_id: string, row: HTMLElement): void {
  hapticImpactIfEnabled();
  animateOnce(row, { transform: ['scale(1)', 'scale(1.03)', 'scale(1)'] }, 220, 'add');
}
