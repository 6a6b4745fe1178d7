import './NoteBody.css';
import { texts } from '#l10n';
import { MediaRow } from './MediaRow';
import type { NoteItem } from './NoteItems';
import { StickyEntryRow } from './StickyEntryRow';
import type { StickyNoteState } from './StickyNoteState';

/** All that a note holds. A tap below the last row begins a new one. */
export function NoteBody({ note }: { readonly note: StickyNoteState }) {
  const { view, entries, isReadOnly, isLoaded } = note;
  const isEmpty = isLoaded.value && note.items.list.length === 0;
  const rows = (items: readonly NoteItem[]) =>
    items.map((item) => <StickyEntryRow key={item.id} item={item} note={note} />);
  return (
    <>
      {view.media.value.length > 0 && (
        <ul class="note-list">
          {view.media.value.map((item) => (
            <MediaRow key={item.id} item={item} />
          ))}
        </ul>
      )}
      <ul class="note-list" aria-label={texts.value.todos}>
        {rows(view.openTodos.value)}
      </ul>
      <ul class="note-list" aria-label={texts.value.ideasLabel}>
        {rows(view.openIdeas.value)}
      </ul>
      {view.isCompletedShown && (
        <ul class="note-list" aria-label={texts.value.completed}>
          {rows(view.completed.value)}
        </ul>
      )}
      <button
        type="button"
        class="note-blank"
        tabIndex={-1}
        aria-hidden="true"
        disabled={isReadOnly}
        onClick={() => entries.addByBlankTap()}
      >
        {isEmpty && texts.value.addTodoOrIdeaHint}
      </button>
    </>
  );
}
