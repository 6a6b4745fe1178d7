import { spendPress } from '#ui_kit';
import { AutoScroll } from './AutoScroll';
import { keepFocus } from './keepFocus';
import type { ListGestures, RowDrag, RowSwipe } from './ListGestures';
import { type Point, type PressPhase, PressTracker } from './PressTracker';
import { raiseRow } from './raiseRow';
import { offerSteps } from './rowSteps';

interface Press {
  readonly id: string;
  readonly row: HTMLElement;
  readonly pointerId: number;
  readonly start: Point;
  readonly scroll: AutoScroll;
  /** Lifts the row as soon as it is held. */
  readonly handle: Element | null;
  lower?: () => void;
  /** The latest places, for the speed of a swipe. */
  trail: readonly { readonly x: number; readonly time: number }[];
}

const quickHandle = '[data-row-handle]';
const handles = `${quickHandle}, [data-row-hold]`;
const tapSlop = 8;
/** Most browsers tell of a touch's moves only from here on. iPhones tell of each, and a thumb may begin to scroll askew. */
const scrollSlop = 11;
/** Parts of a row that keep presses and keys to themselves. */
const quiet = 'input:not([type=checkbox]), textarea, [contenteditable], [data-row-quiet]';

/** Listens to the presses on a list's rows until the returned function is called. */
export function attachListGestures(list: HTMLElement, gestures: () => ListGestures): () => void {
  let press: Press | null = null;
  let pointer: Point = { x: 0, y: 0 };

  const tracker = new PressTracker(() => {
    if (!press) return;
    const { row, handle } = press;
    if (!handle?.matches(quickHandle)) spendPress(); // One that lifts its row at once can still be tapped.
    (handle ?? row).setPointerCapture(press.pointerId); // The row may travel; its moves still arrive here.
    gestures().onHoldStart?.(press.id);
    if (handle && canDrag(press.id)) startDrag(press);
    press.lower = raiseRow(press.row);
  });

  const dragOf = ({ id, row, start, scroll }: Press): RowDrag => {
    const moved = { x: pointer.x - start.x, y: pointer.y - start.y + scroll.distance };
    return { id, row, pointer, moved };
  };

  const swipeOf = ({ id, row, start, trail }: Press): RowSwipe => {
    const sign = getComputedStyle(list).direction === 'rtl' ? -1 : 1;
    const [from, to] = [trail[0], trail.at(-1)];
    const seconds = from && to ? (to.time - from.time) / 1000 : 0;
    const velocity = from && to && seconds > 0 ? (sign * (to.x - from.x)) / seconds : 0;
    return { id, row, distance: sign * (pointer.x - start.x), velocity };
  };

  const canDrag = (id: string) => gestures().canDrag?.(id) ?? gestures().onDragStart !== undefined;

  const startDrag = (started: Press) => {
    tracker.lift();
    started.scroll.start(() => gestures().onDragMove?.(dragOf(started))); // Measures, so it comes before all changes.
    gestures().onDragStart?.(dragOf(started));
  };

  const onDown = (event: PointerEvent) => {
    if (press || !event.isPrimary || event.button !== 0) return;
    const target = event.target as Element;
    const row = target.closest<HTMLElement>('[data-row]');
    if (!row || !list.contains(row)) return;
    const handle = target.closest<HTMLElement>(handles);
    if (!handle && target.closest(quiet)) return;
    pointer = { x: event.clientX, y: event.clientY };
    const trail = [{ x: event.clientX, time: event.timeStamp }];
    const scroll = new AutoScroll(list, () => pointer);
    press = { id: row.dataset.row ?? '', row, pointerId: event.pointerId, start: pointer, scroll, handle, trail };
    tracker.down(pointer, handle ? Number(handle.dataset.rowHold ?? 0) : undefined);
  };

  const onMove = (event: PointerEvent) => {
    if (press?.pointerId !== event.pointerId) return;
    pointer = { x: event.clientX, y: event.clientY };
    follow(press, event);
    const distance = Math.hypot(pointer.x - press.start.x, pointer.y - press.start.y);
    // A mouse that moves with a handle cannot mean to scroll.
    if (press.handle && event.pointerType === 'mouse' && tracker.phase === 'waiting' && distance > tapSlop)
      tracker.hold();
    const before = tracker.phase;
    const phase = tracker.move(pointer);
    if (phase === 'swiping') {
      spendPress();
      if (before === 'waiting') press.row.setPointerCapture(event.pointerId);
      gestures().onSwipeMove?.(swipeOf(press));
    }
    if (phase !== 'dragging') return;
    if (distance > tapSlop) spendPress();
    if (before === 'dragging') gestures().onDragMove?.(dragOf(press));
    else if (canDrag(press.id)) startDrag(press);
    else endPress();
  };

  const endPress = (): [Press, PressPhase] | null => {
    if (!press) return null;
    const ended = press;
    press = null;
    ended.scroll.stop();
    ended.lower?.();
    return [ended, tracker.end()];
  };

  const onUp = (event: PointerEvent) => {
    if (press?.pointerId !== event.pointerId) return;
    const [ended, phase] = endPress() ?? [];
    if (!ended) return;
    follow(ended, event);
    if (phase === 'held') gestures().onHold?.(ended.id);
    if (phase === 'dragging') gestures().onDrop?.(dragOf(ended));
    if (phase === 'swiping') gestures().onSwipeEnd?.(swipeOf(ended));
  };

  const onCancel = (event: PointerEvent) => {
    if (press?.pointerId !== event.pointerId) return;
    const [ended, phase] = endPress() ?? [];
    if (ended && phase === 'dragging') gestures().onDragCancel?.(dragOf(ended));
    if (ended && phase === 'swiping') gestures().onSwipeEnd?.({ ...swipeOf(ended), distance: 0, velocity: 0 });
  };

  // Of a row that was taken away under the finger only the document hears.
  const onLost = (event: PointerEvent) => {
    if (event.target === document) onCancel(event);
  };

  // Once a row is held or swiped the finger belongs to it; before that the list scrolls. Else browsers would take a tap
  // that follows a swipe soon, such as on what it has uncovered, for one that stops the scrolling.
  const onTouchMove = (event: TouchEvent) => {
    const isSwiped = tracker.phase === 'swiping' && press && Math.abs(pointer.x - press.start.x) >= scrollSlop;
    const isOwn = isSwiped || tracker.phase === 'held' || tracker.phase === 'dragging';
    if (isOwn && event.cancelable) event.preventDefault();
  };

  const onContextMenu = (event: MouseEvent) => {
    const row = (event.target as Element).closest<HTMLElement>('[data-row]');
    if (!row) return;
    if (press)
      event.preventDefault(); // A held finger asks for the browser's menu, which would end the press.
    else if (gestures().onMenu) {
      event.preventDefault();
      gestures().onMenu?.(row.dataset.row ?? '', { x: event.clientX, y: event.clientY });
    }
  };

  const onKeyDown = (event: KeyboardEvent) => {
    const step = event.key === 'ArrowUp' ? -1 : event.key === 'ArrowDown' ? 1 : null;
    const target = event.target as Element;
    const row = target.closest<HTMLElement>('[data-row]');
    const isMeant = target.closest(handles) || (event.altKey && !row?.querySelector(handles) && !target.closest(quiet));
    const id = row?.dataset.row;
    if (!step || !isMeant || id === undefined || !gestures().findStep) return;
    event.preventDefault();
    gestures().findStep?.(id, step)?.take();
    focusRow(id, 10);
  };

  /** A row that changes its place loses the focus, and may take some frames to be there again. */
  const focusRow = (id: string, framesLeft: number) => {
    requestAnimationFrame(() => {
      const row = list.querySelector(`[data-row="${CSS.escape(id)}"]`);
      const control = row?.querySelector<HTMLElement>(handles) ?? row?.querySelector('button');
      if (control) control.focus();
      else if (framesLeft > 0) focusRow(id, framesLeft - 1);
    });
  };

  const listeners = new AbortController();
  const { signal } = listeners;
  offerSteps(list, gestures);
  keepFocus(list, signal);
  list.addEventListener('pointerdown', onDown, { signal });
  list.addEventListener('pointermove', onMove, { signal });
  list.addEventListener('pointerup', onUp, { signal });
  list.addEventListener('pointercancel', onCancel, { signal });
  document.addEventListener('lostpointercapture', onLost, { signal });
  list.addEventListener('touchmove', onTouchMove, { signal, passive: false });
  list.addEventListener('contextmenu', onContextMenu, { signal });
  list.addEventListener('keydown', onKeyDown, { signal });
  return () => {
    listeners.abort();
    endPress();
  };
}

/** A finger that rested before it left has no speed. */
function follow(press: Press, event: PointerEvent): void {
  const recent = press.trail.filter((place) => event.timeStamp - place.time < 80);
  press.trail = [...recent, { x: event.clientX, time: event.timeStamp }];
}
