import './FloatingPlace.css';
import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { useRef } from 'preact/hooks';
import { hapticSelectionIfEnabled } from '../touch/haptics';

/** In parts of the room that the button can move in; 1 is the far end. */
export interface FloatingOffset {
  readonly dx: number;
  readonly dy: number;
}

interface FloatingPlaceProps {
  /** Its style sheet says in `--room-above` and `--room-below` where the button cannot go. */
  readonly class: string;
  readonly 'data-first-frame'?: boolean;
  readonly offset: FloatingOffset;
  /** In pixels. */
  readonly diameter: number;
  readonly onMove: (offset: FloatingOffset) => void;
  /** The button. */
  readonly children: ComponentChildren;
}

/** A finger may tremble this far, in pixels, before it drags. */
const slop = 8;

/** Lies over a page and holds a button wherever the user drags it. */
export function FloatingPlace(props: FloatingPlaceProps) {
  const { class: name, 'data-first-frame': isInFirstFrame, offset, diameter, onMove, children } = props;
  const range = useRef<HTMLDivElement>(null);
  const knob = useRef<HTMLDivElement>(null);
  const press = useRef<PointerEvent | null>(null);
  const dragged = useSignal<FloatingOffset | null>(null);

  /** Where the finger has taken the button, in parts of its range. */
  const offsetAt = (event: PointerEvent) => {
    const { clientX = 0, clientY = 0 } = press.current ?? {};
    const { offsetWidth: width = 0, offsetHeight: height = 0 } = range.current ?? {};
    const direction = range.current?.matches(':dir(rtl)') ? -1 : 1;
    return {
      dx: partOf(offset.dx * width + (event.clientX - clientX) * direction, width),
      dy: partOf(offset.dy * height + event.clientY - clientY, height),
    };
  };
  const move = (event: PointerEvent) => {
    const start = press.current;
    if (start?.pointerId !== event.pointerId) return;
    if (!dragged.value) {
      if (Math.hypot(event.clientX - start.clientX, event.clientY - start.clientY) < slop) return;
      knob.current?.setPointerCapture(event.pointerId); // The release is no tap on the button then.
      hapticSelectionIfEnabled();
    }
    dragged.value = offsetAt(event);
  };
  const end = (event: PointerEvent) => {
    if (press.current?.pointerId !== event.pointerId) return;
    if (dragged.value && event.type === 'pointerup') onMove(dragged.value);
    press.current = null;
    dragged.value = null;
  };

  const { dx, dy } = dragged.value ?? offset;
  return (
    <div class={`${name} floating-place`} data-first-frame={isInFirstFrame} style={{ '--diameter': `${diameter}px` }}>
      <div ref={range} class="floating-place-range">
        <div
          ref={knob}
          class="floating-place-knob"
          data-lower-bar
          data-dragged={dragged.value !== null}
          style={{ '--dx': dx, '--dy': dy }}
          onPointerDown={(event) => {
            press.current ??= event;
          }}
          onPointerMove={move}
          onPointerUp={end}
          onPointerCancel={end}
        >
          {children}
        </div>
      </div>
    </div>
  );
}

function partOf(distance: number, whole: number): number {
  return whole > 0 ? Math.min(Math.max(distance / whole, 0), 1) : 0;
}
