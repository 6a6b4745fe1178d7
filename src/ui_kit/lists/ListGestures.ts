import type { Point } from './PressTracker';

/** A row on its way through the list. */
export interface RowDrag {
  readonly id: string;
  readonly row: HTMLElement;
  /** The finger's place on the page. */
  readonly pointer: Point;
  /** How far the row was carried within the list, also by scrolling under a resting finger. */
  readonly moved: Point;
}

export interface RowSwipe {
  readonly id: string;
  readonly row: HTMLElement;
  /** In pixels; below zero towards the side where lines begin. */
  readonly distance: number;
  /** In pixels a second, with the same sign. */
  readonly velocity: number;
}

/** A row's way to the next place in its list. */
export interface RowStep {
  /** Among `total` rows, counted from 1. */
  readonly place: number;
  readonly total: number;
  /** The name of the section that it comes into. */
  readonly section?: string | undefined;
  take(): void;
}

/** What a list does with presses on its rows. A plain tap stays a click of whatever was tapped. */
export interface ListGestures {
  /** The row was held long enough to be felt. */
  onHoldStart?(id: string): void;
  /** It was let go without moving. */
  onHold?(id: string): void;
  /** False leaves the row where it is. */
  canDrag?(id: string): boolean;
  onDragStart?(drag: RowDrag): void;
  onDragMove?(drag: RowDrag): void;
  onDrop?(drag: RowDrag): void;
  /** The system took the finger away; everything goes back. */
  onDragCancel?(drag: RowDrag): void;
  onSwipeMove?(swipe: RowSwipe): void;
  onSwipeEnd?(swipe: RowSwipe): void;
  /** The second mouse button. */
  onMenu?(id: string, at: Point): void;
  /**
   * How the row goes up (-1) or down (1) by one place; null at the end of the list. It is for the arrow keys on a row's
   * handle, with Alt on a row that has none, and for `MoveButtons`.
   */
  findStep?(id: string, step: 1 | -1): RowStep | null;
}
