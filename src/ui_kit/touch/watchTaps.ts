/** A touch that begins this soon after a tap, and this near to it, belongs to a double tap. */
const soonMillis = 300;
const nearPixels = 24;
const arrivedPixels = 12;
const controls = 'a, button, input, label, select, textarea, [tabindex]'; // At the latest, the page that it is on.

let lastTap = { control: null as Element | null, x: 0, y: 0, time: Number.NEGATIVE_INFINITY };
let pressed: Element | null = null;
let pressedAt = { x: 0, y: 0 };
let isSpent = false;
let hasWeight = false;
let isHand = false;

/** The press that goes on has done its work, such as by being held: letting go is no tap, whatever lies there by then. */
export function spendPress(): void {
  isSpent = true;
}

/**
 * Whether a finger or a mouse made the last click, and no key was pressed since. Screen readers click as well: without a
 * pointer, or with a mouse that presses with no weight.
 */
export function isHandInUse(): boolean {
  return isHand;
}

/** On a page that still moves into its place, other things lie under the finger than it aims at. */
function isArriving(page: Element | null): boolean {
  if (!page) return false;
  const { x, width } = page.getBoundingClientRect();
  return Math.abs(x) > arrivedPixels || innerWidth - width > arrivedPixels;
}

/**
 * Whether a list that changed, such as by a search, has put something else below the finger. Only the browser knows what a
 * finger hits that comes down between two things. Safari looks for a control near the finger only when that is lifted.
 */
function isReplaced({ type, target, detail }: MouseEvent): boolean {
  const isPressed = type === 'mousedown' && detail > 0; // After a touch, it comes when the finger is lifted.
  const control = isPressed ? (target as Element).closest(controls) : null;
  if (!control || !pressed || control.contains(pressed)) return false; // Some shrink, and what they lie on comes out.
  return !pressed.contains(control) || control.contains(document.elementFromPoint(pressedAt.x, pressedAt.y));
}

/**
 * Sees to it that a tap counts only for what the user saw: the rest of a double tap is for the control that its first
 * tap hit, not for what has taken its place. Scrolling may begin at any time. Returns what ends it.
 */
export function watchTaps(): () => void {
  const begin = (event: PointerEvent) => {
    hasWeight = event.pressure > 0 || event.pointerType === 'touch'; // Some phones do not feel how hard a finger presses.
    if (!event.isPrimary) return;
    const { target, clientX, clientY, timeStamp } = event;
    const control = (target as Element).closest(controls);
    const isNear = Math.hypot(clientX - lastTap.x, clientY - lastTap.y) < nearPixels;
    const isTyped = control?.matches('.digit-key') && lastTap.control?.matches('.digit-key'); // Quickly, side by side.
    const isMeant = isTyped || (control === lastTap.control && !control?.hasAttribute('data-once'));
    const isDoubled = !isMeant && isNear && timeStamp - lastTap.time < soonMillis;
    isSpent = isDoubled || isArriving((target as Element).closest('.navigator-page'));
    if (isSpent) {
      event.stopPropagation();
      lastTap.time = timeStamp; // Some tap three times.
    } else {
      pressed = control;
      pressedAt = { x: clientX, y: clientY };
    }
  };
  const end = (event: MouseEvent) => {
    const isClick = event.type === 'click';
    const isFromKeyboard = isClick && event.detail === 0; // Or from a script.
    if (isClick) isHand = !isFromKeyboard && hasWeight && !('pointerType' in event && event.pointerType === '');
    if (isFromKeyboard) return;
    if (isReplaced(event)) isSpent = true;
    if (isSpent) {
      event.preventDefault(); // Nor does it give the focus to anything.
      event.stopPropagation();
    } else if (isClick) {
      lastTap = { control: pressed, x: event.clientX, y: event.clientY, time: event.timeStamp };
    }
  };
  // Whoever wrote something in between means another tap.
  const forget = () => {
    lastTap.time = Number.NEGATIVE_INFINITY;
  };
  const leaveToKeys = () => {
    isHand = false;
  };
  const listeners = new AbortController();
  const options = { capture: true, signal: listeners.signal };
  addEventListener('pointerdown', begin, options);
  addEventListener('beforeinput', forget, options);
  addEventListener('keydown', leaveToKeys, options);
  for (const type of ['mousedown', 'mouseup', 'click'] as const) addEventListener(type, end, options);
  return () => listeners.abort();
}
