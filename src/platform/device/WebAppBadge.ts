import type { AppBadge } from './AppBadge';

export class WebAppBadge implements AppBadge {
  async show(count: number): Promise<void> {
    await navigator.setAppBadge?.(count); // Some browsers have no badge; the app does without.
  }
}
