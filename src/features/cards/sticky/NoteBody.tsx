import './NoteBody.css';
import { useComputed } from '@preact/signals';
import { useEntryDrag } from '#features/cards/todos';
import { texts } from '#l10n';
import { CompletedSection } from './entries/CompletedSection';
import { dropEntry } from './entries/dropEntry';
import { EntryList } from './entries/EntryList';
import { NoteAttachments } from './entries/NoteAttachments';
import { OpenEntry } from './entries/OpenEntry';
import { TodoSections } from './entries/TodoSections';
import type { StickyNoteState } from './state/StickyNoteState';

/** All that a note holds. A tap below the last row begins a new one. */
export function NoteBody({ note }: { readonly note: StickyNoteState }) {
  const { view, entries, isReadOnly, isLoaded, services } = note;
  const isDead = isReadOnly || services.noteSettings.blankTapDefaultType === 'none';
  const body = useEntryDrag(
    (drop) => dropEntry(note, drop),
    (id, groupId) => entries.changeGroup(id, groupId),
  );
  // A group without items is empty, too.
  const isEmpty = useComputed(
    () => isLoaded.value && [view.media, ...view.sections].every(({ value }) => value.length === 0),
  ).value;
  return (
    <>
      <NoteAttachments note={note} />
      <div ref={body} class="note-body" data-row-quiet={isReadOnly || undefined}>
        <TodoSections note={note} />
        <div data-entry-area="idea">
          <EntryList label={texts.value.ideasLabel} items={view.openIdeas.value} note={note} Row={OpenEntry} />
        </div>
        <CompletedSection note={note} />
      </div>
      <button
        type="button"
        class="note-blank"
        tabIndex={-1}
        aria-hidden="true"
        disabled={isDead}
        onClick={() => entries.addByBlankTap()}
      >
        {isEmpty && !isDead && texts.value.addTodoOrIdeaHint}
      </button>
    </>
  );
}
