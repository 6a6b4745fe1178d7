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
  /** An arrow key on a row's handle, with Alt on a row that has none: the row goes up or down by one place. */
  onStep?(id: string, step: 1 | -1): void;
}
