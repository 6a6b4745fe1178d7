import './entryDrag.css';
import type { RefObject } from 'preact';
import { useRef } from 'preact/hooks';
import { hapticImpactIfEnabled, hapticSelectionIfEnabled } from '#ui_kit';
import { useListGestures } from '#ui_kit/lists';
import { CarriedEntry, type EntryDrop } from './CarriedEntry';

/**
 * Lets rows be carried between the sections of their area. The element with the returned ref holds areas
 * (`data-entry-area`) of rows and headers (`data-entry-header`); a row never leaves its area.
 */
export function useEntryDrag(onDrop: (drop: EntryDrop) => void): RefObject<HTMLDivElement | null> {
  const carried = useRef<CarriedEntry | null>(null);
  const settle = () => {
    carried.current?.settle();
    carried.current = null;
  };
  const drop = () => {
    const place = carried.current?.drop;
    settle(); // Measures, so it comes before all changes.
    if (place) onDrop(place);
  };
  const rowOf = (id: string) => body.current?.querySelector<HTMLElement>(`[data-row="${CSS.escape(id)}"]`);
  const areaOf = (row: Element | null | undefined) => row?.closest<HTMLElement>('[data-entry-area]') ?? null;
  const body: RefObject<HTMLDivElement | null> = useListGestures({
    onHoldStart: hapticImpactIfEnabled,
    canDrag: (id) => areaOf(rowOf(id)) !== null,
    onDragStart: ({ row }) => {
      const area = areaOf(row);
      if (area) carried.current = new CarriedEntry(row, area);
    },
    onDragMove: (drag) => {
      if (carried.current?.move(drag)) hapticSelectionIfEnabled();
    },
    onDrop: drop,
    onDragCancel: settle,
    onStep: (id, step) => {
      const row = rowOf(id);
      const area = areaOf(row);
      if (!row || !area) return;
      carried.current = new CarriedEntry(row, area);
      carried.current.step(step);
      drop();
    },
  });
  return body;
}
