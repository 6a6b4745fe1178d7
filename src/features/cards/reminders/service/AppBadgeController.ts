import type { AppBadge } from '#platform';

/** Shows how many todos are overdue on the app's icon. */
export class AppBadgeController {
  /** What the icon shows; null until it took a number. */
  private shown: number | null = null;

  constructor(private readonly badge: AppBadge) {}

  async show(count: number): Promise<void> {
    if (count === this.shown) return;
    try {
      await this.badge.show(count);
      this.shown = count;
    } catch {
      this.shown = null; // The next round tries again.
    }
  }
}
