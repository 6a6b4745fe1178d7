import { useRef } from 'preact/hooks';
import { spendPress } from './watchTaps';

const holdMillis = 320;
const slop = 18;

/** Handlers for an element that does something else when it is held; the tap that ends the hold does nothing. */
export function usePressAndHold(onHold: () => void) {
  const press = useRef({ timer: 0, x: 0, y: 0 }).current;
  const end = () => clearTimeout(press.timer);
  return {
    onPointerDown: ({ isPrimary, clientX, clientY }: PointerEvent) => {
      end();
      if (!isPrimary) return; // Two fingers hold nothing.
      Object.assign(press, { x: clientX, y: clientY });
      press.timer = window.setTimeout(() => {
        spendPress();
        onHold();
      }, holdMillis);
    },
    onPointerMove: ({ clientX, clientY }: PointerEvent) => {
      if (Math.hypot(clientX - press.x, clientY - press.y) > slop) end();
    },
    onPointerUp: end,
    onPointerCancel: end,
    onContextMenu: (event: Event) => event.preventDefault(),
  };
}
