import './FloatingAddButton.css';
import { useSignal } from '@preact/signals';
import { useRef } from 'preact/hooks';
import type { AddButtonSettings } from '#features/settings';
import { CircularAddButton, hapticSelectionIfEnabled, keyboardInset } from '#ui_kit';

/** A finger may tremble this far, in pixels, before it drags. */
const slop = 8;

interface FloatingAddButtonProps {
  readonly settings: AddButtonSettings;
  readonly label: string;
  readonly onPress: () => void;
}

/** The button for a new card, wherever the user dragged it. It leaves its place to the keyboard. */
export function FloatingAddButton({ settings, label, onPress }: FloatingAddButtonProps) {
  const range = useRef<HTMLDivElement>(null);
  const knob = useRef<HTMLDivElement>(null);
  const press = useRef<PointerEvent | null>(null);
  const dragged = useSignal<{ readonly dx: number; readonly dy: number } | null>(null);
  if (keyboardInset.value > 0) return null;

  /** Where the finger has taken the button, in parts of its range. */
  const offsetAt = (event: PointerEvent) => {
    const { floatingOffset: from } = settings;
    const { clientX = 0, clientY = 0 } = press.current ?? {};
    const { offsetWidth: width = 0, offsetHeight: height = 0 } = range.current ?? {};
    const direction = range.current?.matches(':dir(rtl)') ? -1 : 1;
    return {
      dx: partOf(from.dx * width + (event.clientX - clientX) * direction, width),
      dy: partOf(from.dy * height + event.clientY - clientY, height),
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
    if (dragged.value && event.type === 'pointerup') settings.setFloatingAddButtonOffset(dragged.value);
    press.current = null;
    dragged.value = null;
  };

  const { dx, dy } = dragged.value ?? settings.floatingOffset;
  const diameter = settings.floatingDiameter;
  return (
    <div class="floating-add-button" data-first-frame style={{ '--diameter': `${diameter}px` }}>
      <div ref={range} class="floating-add-button-range">
        <div
          ref={knob}
          class="floating-add-button-knob"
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
          <CircularAddButton label={label} diameter={diameter} onPress={onPress} />
        </div>
      </div>
    </div>
  );
}

function partOf(distance: number, whole: number): number {
  return whole > 0 ? Math.min(Math.max(distance / whole, 0), 1) : 0;
}
