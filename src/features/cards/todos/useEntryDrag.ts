import './entryDrag.css';
import type { RefObject } from 'preact';
import { useRef } from 'preact/hooks';
import { hapticImpactIfEnabled, hapticSelectionIfEnabled } from '#ui_kit';
import { type RowDrag, useListGestures } from '#ui_kit/lists';
import { CarriedEntry, type EntryDrop } from './CarriedEntry';

/**
 * Lets rows be carried between the sections of their area. The element with the returned ref holds areas
 * (`data-entry-area`) of rows and headers (`data-entry-header`); a row never leaves its area, but it can be let go over
 * the chip of a group (`data-entry-group`).
 */
export function useEntryDrag(
  onDrop: (drop: EntryDrop) => void,
  onDropOnGroup: (id: string, groupId: string) => void,
): RefObject<HTMLDivElement | null> {
  const carried = useRef<CarriedEntry | null>(null);
  const chip = useRef<HTMLElement | null>(null);
  const aimAt = (next: HTMLElement | null) => {
    if (next === chip.current) return false;
    delete chip.current?.dataset.aimedAt;
    if (next) next.dataset.aimedAt = 'true';
    chip.current = next;
    return next !== null;
  };
  const settle = () => {
    aimAt(null);
    carried.current?.settle();
    carried.current = null;
  };
  const drop = () => {
    const place = carried.current?.drop;
    const id = carried.current?.row.dataset.row;
    const groupId = chip.current?.dataset.entryGroup;
    settle(); // Measures, so it comes before all changes.
    if (id && groupId) onDropOnGroup(id, groupId);
    else if (place) onDrop(place);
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
      const isMoved = carried.current?.move(drag);
      if (aimAt(chipAt(drag.pointer)) || isMoved) hapticSelectionIfEnabled();
    },
    onDrop: () => setTimeout(drop), // A long note is busy for a while with its new order: in a task of its own.
    onDragCancel: settle,
    findStep: (id, step) => {
      const row = rowOf(id);
      const area = areaOf(row);
      if (!row || !area) return null;
      const take = () => {
        carried.current = new CarriedEntry(row, area);
        carried.current.step(step);
        drop();
      };
      const place = placeAfter(row, area, step);
      return place && { ...place, take };
    },
  });
  return body;
}

/** Headers count as places to pass, but not as rows; nothing stands above the first one. */
function placeAfter(row: HTMLElement, area: HTMLElement, step: 1 | -1) {
  const blocks = [...area.querySelectorAll<HTMLElement>('[data-row], [data-entry-header]')];
  const passed = blocks.indexOf(row) + step;
  const next = blocks[passed];
  if (!next || (passed === 0 && next.dataset.entryHeader)) return null;
  const rows = blocks.filter((block) => block.dataset.row);
  if (next.dataset.row) return { place: rows.indexOf(row) + 1 + step, total: rows.length };
  const header = step > 0 ? next : blocks.slice(0, passed).findLast((block) => block.dataset.entryHeader);
  const section = header?.querySelector('.entry-section-label')?.textContent ?? undefined;
  return { place: rows.indexOf(row) + 1, total: rows.length, section };
}

function chipAt({ x, y }: RowDrag['pointer']): HTMLElement | null {
  // The carried row lies above it.
  const chips = document.elementsFromPoint(x, y).map((element) => element.closest<HTMLElement>('[data-entry-group]'));
  return chips.find((chip) => chip !== null) ?? null;
}
