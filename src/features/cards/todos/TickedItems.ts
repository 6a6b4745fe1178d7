import './TickedItems.css';
import { signal } from '@preact/signals';
import type { CardMessage } from '#features/cards/core';

/** A second tap this soon belongs to the first one. */
const sameTapMillis = 300;
const pauseMillis = 1000;
const leaveMillis = 240;
/** So long after the rows moved, a tap may have been aimed at where they were. */
const aimMillis = 400;
const touches = ['pointerdown', 'pointerup', 'pointercancel'];

/**
 * Items whose tick was changed a moment ago. Their rows stand still while the user goes on tapping, so that no tap hits
 * another row than the one that was aimed at. Once the taps pause, all leave together.
 */
export class TickedItems {
  private readonly kept = signal<ReadonlyMap<string, CardMessage>>(new Map());
  private readonly areLeaving = signal(false);
  private lastTick = { id: '', at: Number.NEGATIVE_INFINITY };
  private timer: ReturnType<typeof setTimeout> | undefined;
  private leftAt = Number.NEGATIVE_INFINITY;

  constructor(private readonly onLeft: () => void = () => {}) {}

  /** Called before the tick changes. False when this is still the tap that changed it last. */
  keep(item: CardMessage): boolean {
    const at = performance.now();
    if (item.id === this.lastTick.id && at - this.lastTick.at < sameTapMillis) return false;
    this.lastTick = { id: item.id, at };
    if (!this.kept.peek().has(item.id)) this.kept.value = new Map([...this.kept.peek(), [item.id, item]]);
    this.areLeaving.value = false;
    // Tests have no window.
    for (const touch of touches) globalThis.addEventListener?.(touch, this.followTouch, true);
    this.waitForPause();
    return true;
  }

  /** The item as it was when it got its place; the item itself when it is free to go. */
  placed(item: CardMessage): CardMessage {
    return this.kept.value.get(item.id) ?? item;
  }

  isKept(id: string): boolean {
    return this.kept.value.has(id);
  }

  isLeaving(item: CardMessage): boolean {
    return this.areLeaving.value && this.placed(item).isCompleted !== item.isCompleted;
  }

  /** What is tapped now may have come under the finger only just before. */
  areMoving(): boolean {
    return this.areLeaving.peek() || performance.now() - this.leftAt < aimMillis;
  }

  private readonly followTouch = ({ type }: Event) => {
    if (this.areLeaving.peek()) return;
    clearTimeout(this.timer);
    if (type !== 'pointerdown') this.waitForPause();
  };

  private waitForPause(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      this.areLeaving.value = true;
      this.timer = setTimeout(() => this.letGo(), leaveMillis);
    }, pauseMillis);
  }

  private letGo(): void {
    for (const touch of touches) globalThis.removeEventListener?.(touch, this.followTouch, true);
    this.kept.value = new Map();
    this.areLeaving.value = false;
    this.leftAt = performance.now();
    this.onLeft();
  }
}
