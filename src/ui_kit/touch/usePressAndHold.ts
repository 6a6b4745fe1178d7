import { useRef } from 'preact/hooks';
import { spendPress } from './watchTaps';

/** So long a press lasts that holds something. */
export const holdMillis = 320;
const slop = 18;

/** Handlers for an element that does something else when it is held; the tap that ends the hold does nothing. */
export function usePressAndHold(onHold: () => void) {
  const press = useRef({ timer: 0, x: 0, y: 0, isFinger: false }).current;
  const end = () => clearTimeout(press.timer);
  const letGo = () => {
    end();
    press.isFinger = false;
  };
  return {
    onPointerDown: ({ isPrimary, button, pointerType, clientX, clientY }: PointerEvent) => {
      end();
      if (!isPrimary || button !== 0) return; // Two fingers hold nothing.
      Object.assign(press, { x: clientX, y: clientY, isFinger: pointerType !== 'mouse' });
      press.timer = window.setTimeout(() => {
        spendPress();
        onHold();
      }, holdMillis);
    },
    onPointerMove: ({ clientX, clientY }: PointerEvent) => {
      if (Math.hypot(clientX - press.x, clientY - press.y) > slop) end();
    },
    onPointerUp: letGo,
    onPointerCancel: letGo,
    /** The second mouse button, the menu key and the long press of a screen reader hold without a timer. */
    onContextMenu: (event: MouseEvent) => {
      event.preventDefault();
      if (press.isFinger || isFromFinger(event)) return; // A held finger asks for the menu, too.
      end();
      onHold();
    },
  };
}

/** Also when the browser has taken the finger away from the page before. */
function isFromFinger(event: MouseEvent): boolean {
  return 'pointerType' in event && event.pointerType === 'touch';
}
