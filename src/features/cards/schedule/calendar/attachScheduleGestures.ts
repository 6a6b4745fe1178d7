/*
 * Turns touches into folds and page turns. The first real move of a finger settles its motion,
 * which then stays until the touch ends. Turning shifts the track along and lets turnOf decide at
 * the end; pulling feeds PullToggle and shows its distance; scrolling leaves the list to the
 * browser. One record carries the finger from start to end, and a new touch is taken only when
 * there is none.
 */
import { followTouches } from '#ui_kit/lists';
import { PullToggle } from './PullToggle';
import { turnOf } from './turnOf';

interface ScheduleGestures {
  readonly isWeek: () => boolean;
  readonly canFold: () => boolean;
  /** Between the month and the week. */
  readonly onFold: () => void;
  readonly onTurnCalendar: (step: 1 | -1) => void;
  readonly onTurnDay: (step: 1 | -1) => void;
}

type Touched = {
  readonly area: 'calendar' | 'day';
  readonly start: Touch;
  /**
   * Kept from the first point on, since turnOf needs the whole way as well as the last moments.
   */
  readonly trail: { readonly x: number; readonly time: number }[];
  /** Where the finger was when the browser first told that it moves; what it moves starts there. */
  from: number;
  /**
   * The height at the last move, so that each move passes on only the difference.
   */
  y: number;
  motion: 'unknown' | 'turning' | 'pulling' | 'scrolling';
};

/** So far a list may be scrolled when the month above it folds. */
const nearTop = 28;
const atTop = 0.5;

/**
 * A finger on the calendar or on a day: sideways it turns the pages, up and down it folds the calendar. What it moves
 * follows it at once. Gives the function that ends this.
 */
export function attachScheduleGestures(root: HTMLElement, gestures: ScheduleGestures): () => void {
  const toggle = new PullToggle();
  let touched: Touched | null = null;

  const trackOf = ({ area }: Touched) => {
    const place = area === 'day' ? '.schedule-days' : `.schedule-calendar-${gestures.isWeek() ? 'week' : 'month'}`;
    return root.querySelector<HTMLElement>(`${place} .sliding-pages-track`);
  };

  const scrollTop = ({ start }: Touched) => {
    // Found from where the touch began, so it stays the same list wherever the finger goes.
    const list = start.target instanceof Element ? start.target.closest('.schedule-day') : null;
    return list?.scrollTop ?? 0;
  };

  const showPull = (pixels: number) => {
    root.toggleAttribute('data-pulled', pixels !== 0);
    // Elements marked 1 and -1 move in opposite ways: 12 pixels become 12px on one and -12px on
    // the other.
    for (const element of root.querySelectorAll<HTMLElement>('[data-pull]'))
      element.style.setProperty('--pull', `${pixels * Number(element.dataset.pull)}px`);
  };

  const pull = (finger: Touched, event: TouchEvent, down: number) => {
    if (!gestures.canFold()) return;
    const top = finger.area === 'day' ? scrollTop(finger) : 0;
    const isWeek = gestures.isWeek();
    const rules = { mayCollapse: top <= nearTop, mayExpand: top <= atTop };
    const isFolding = toggle.pull(down, isWeek, rules, event.timeStamp);
    // After a change the distance is 0 again, so the shift is gone before onFold runs. Over a
    // month, 10 px upwards show as -10.
    showPull(toggle.distance * (isWeek ? 1 : -1));
    if (isFolding) gestures.onFold();
  };

  const motionOf = (finger: Touched, x: number, y: number): Touched['motion'] => {
    if (Math.abs(x) > Math.abs(y)) return 'turning';
    if (!gestures.canFold()) return 'scrolling';
    if (finger.area === 'calendar') return 'pulling';
    const isWeek = gestures.isWeek();
    const top = scrollTop(finger);
    // Only the direction that would change the calendar wins over the list. Over a month with the
    // list scrolled by 20 px, a push up folds, while a move down scrolls.
    return (isWeek ? y > 0 && top <= atTop : y < 0 && top <= nearTop) ? 'pulling' : 'scrolling';
  };

  const onStart = (event: TouchEvent) => {
    // A second finger ends the gesture without an event, and so without a turn.
    if (touched || event.touches.length > 1) return end();
    const [start] = event.touches;
    const target = event.target as Element;
    const area = target.closest<HTMLElement>('[data-turns]')?.dataset.turns;
    if (!start || (area !== 'calendar' && area !== 'day')) return;
    toggle.reset();
    const { clientX: x, clientY: y } = start;
    touched = { area, start, trail: [{ x, time: event.timeStamp }], from: x, y, motion: 'unknown' };
  };

  const onMove = (event: TouchEvent) => {
    const [touch] = event.touches;
    if (!touched || !touch) return;
    const { clientX: x, clientY: y } = touch;
    const down = y - touched.y;
    touched.y = y;
    touched.trail.push({ x, time: event.timeStamp });
    if (touched.motion === 'unknown') {
      if (x === touched.start.clientX && down === 0) return;
      // Here down is still the whole way from the start, as the moves before had no vertical part.
      touched.motion = motionOf(touched, x - touched.start.clientX, down);
      touched.from = x;
    }
    if (touched.motion !== 'scrolling' && event.cancelable) event.preventDefault();
    // A scrolling finger comes here too, so a list that reaches its top during the touch can still
    // unfold the month.
    if (touched.motion !== 'turning') return pull(touched, event, down);
    const track = trackOf(touched);
    track?.setAttribute('data-held', '');
    if (track) track.style.translate = `${x - touched.from}px`;
  };

  const end = (event?: TouchEvent) => {
    const finger = touched;
    touched = null;
    toggle.reset();
    showPull(0);
    if (finger?.motion !== 'turning') return;
    const track = trackOf(finger);
    // From right to left the next page lies on the left, so the step changes its sign.
    const sign = getComputedStyle(root).direction === 'rtl' ? -1 : 1;
    // A touch that is cancelled turns nothing; the track just goes back.
    const step = event?.type === 'touchend' && track ? turnOf(finger.trail, event.timeStamp, track.clientWidth) : 0;
    if (step) gestures[finger.area === 'day' ? 'onTurnDay' : 'onTurnCalendar']((step * sign) as 1 | -1);
    track?.removeAttribute('data-held');
    if (track) track.style.translate = '';
  };

  return followTouches(root, onStart, onMove, end);
}
