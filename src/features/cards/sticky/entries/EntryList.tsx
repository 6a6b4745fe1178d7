import type { ComponentType, VNode } from 'preact';
import { useEffect, useRef, useState } from 'preact/hooks';
import type { NoteItem } from '../state/NoteItems';
import type { StickyNoteState } from '../state/StickyNoteState';

interface EntryListProps {
  readonly label: string;
  readonly items: readonly NoteItem[];
  readonly note: StickyNoteState;
  readonly Row: ComponentType<{ readonly item: NoteItem; readonly note: StickyNoteState }>;
}

const rowsPerFrame = 20;

/**
 * The rows of one section. A long section comes bit by bit, so that the page never waits for it, and no letter that is
 * typed meanwhile; and a row that is there already is not drawn again when another one comes or goes.
 */
export function EntryList({ label, items, note, Row }: EntryListProps) {
  const drawn = useRef(new WeakMap<NoteItem, VNode>()).current;
  const [limit, setLimit] = useState(rowsPerFrame);
  useEffect(() => {
    if (limit === Number.POSITIVE_INFINITY) return;
    const next = limit < items.length ? limit + rowsPerFrame : Number.POSITIVE_INFINITY;
    let frame = 0;
    const drawMore = () => {
      if (note.items.isTyping) frame = requestAnimationFrame(drawMore);
      else setLimit(next);
    };
    frame = requestAnimationFrame(drawMore);
    return () => cancelAnimationFrame(frame);
  }, [limit, items.length]);

  const rows = items.slice(0, limit).map((item) => {
    const row = drawn.get(item) ?? <Row key={item.id} item={item} note={note} />;
    drawn.set(item, row);
    return row;
  });
  return (
    <ul class="note-list" aria-label={label}>
      {rows}
    </ul>
  );
}
