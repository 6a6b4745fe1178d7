import { signal } from '@preact/signals';
import type { CardThread, OverviewView } from '#features/cards/core';
import type { Preferences } from '#platform';
import { boardMeasures } from './boardMeasures';
import { loadStickyHeights, saveStickyHeights } from './overviewPreferences';

const saveDelayMillis = 280;

/**
 * How high tiles are. A list lays out a thousand of them without drawing them: with the heights seen last, and the usual
 * one for the rest. The grid's heights outlive the app, so that it starts as it was left.
 */
export class TileSizes {
  /** Rises when tiles turned out to have other heights. */
  readonly revision = signal(0);
  private readonly heights: Readonly<Record<OverviewView, Map<string, number>>>;
  /** What the first tiles measured on average. It stays, because a better guess would move everything below it. */
  private usual: { [View in OverviewView]?: number } = {};
  /** What was measured holds for boards of this width. */
  private boardWidth = 0;
  private saveTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly preferences: Preferences,
    private readonly threads: () => readonly CardThread[],
  ) {
    this.heights = { masonry: new Map(), card: new Map(), list: new Map(), chats: new Map() };
    const stored = loadStickyHeights(preferences);
    for (const { measuredAtWidth } of stored.values()) this.boardWidth = measuredAtWidth;
    this.keep('masonry', new Map([...stored].map(([id, { height }]) => [id, height])));
  }

  heightOf(view: OverviewView, id: string): number {
    return this.heights[view].get(id) ?? this.usual[view] ?? boardMeasures[view].usualHeight;
  }

  /** Takes what tiles really measure on a board of this width. True when any of them was thought to be different. */
  measure(view: OverviewView, heights: ReadonlyMap<string, number>, boardWidth: number): boolean {
    if (Math.abs(boardWidth - this.boardWidth) > 1) this.forgetAll();
    this.boardWidth = boardWidth;
    const news = [...heights].filter(([id, height]) => height !== this.heights[view].get(id));
    const isSurprise = news.some(([id, height]) => Math.abs(height - this.heightOf(view, id)) > 0.5);
    this.keep(view, heights);
    if (view === 'masonry' && news.length) this.saveSoon();
    if (isSurprise) this.revision.value += 1;
    return isSurprise;
  }

  private keep(view: OverviewView, heights: ReadonlyMap<string, number>): void {
    for (const [id, height] of heights) this.heights[view].set(id, height);
    if (heights.size) this.usual[view] ??= [...heights.values()].reduce((sum, height) => sum + height) / heights.size;
  }

  private forgetAll(): void {
    for (const heights of Object.values(this.heights)) heights.clear();
    this.usual = {};
  }

  private saveSoon(): void {
    clearTimeout(this.saveTimer);
    this.saveTimer = setTimeout(() => {
      const entries = this.threads().flatMap(({ id, updatedAt }) => {
        const height = this.heights.masonry.get(id);
        return height
          ? [[id, { height, updatedAtMicros: updatedAt.micros, measuredAtWidth: this.boardWidth }] as const]
          : [];
      });
      saveStickyHeights(this.preferences, new Map(entries));
    }, saveDelayMillis);
  }
}
