import type { Page } from '@playwright/test';

/**
 * Waits until a page or sheet has come to its place. The test tool takes one for still that has not begun to move, and on
 * a busy machine that lasts; the tap then hits another place, or a page on which taps do not count yet.
 */
export function untilStill(page: Page): Promise<void> {
  return page.evaluate(async () => {
    const endOf = ({ effect }: Animation) => Number(effect?.getComputedTiming().endTime); // Some follow the finger instead.
    const isMoving = (animation: Animation) => animation.playState === 'running' && Number.isFinite(endOf(animation));
    while (document.getAnimations().some(isMoving)) await new Promise(requestAnimationFrame);
  });
}
