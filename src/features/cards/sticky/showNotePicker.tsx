import './showNotePicker.css';
import noteIcon from 'icon:ic:outline-sticky-note-2';
import type { CardThread } from '#features/cards/core';
import { texts } from '#l10n';
import { EmptyState, Sheet } from '#ui_kit';
import { StickyNotePickerCard } from './StickyNotePickerCard';
import type { StickyNoteServices } from './StickyNoteState';

const mostNotes = 80;

/** Lets the user choose another note that can take an item. */
export async function showNotePicker(
  { cards, navigator }: StickyNoteServices,
  thread: CardThread,
): Promise<CardThread | undefined> {
  const threads = await cards.loadThreads();
  const canTake = ({ id, isArchived, deletedAt }: CardThread) => id !== thread.id && !isArchived && !deletedAt;
  const notes = threads.filter(canTake).slice(0, mostNotes);
  const items = await cards.loadMessagesOf(notes.map(({ id }) => id));
  const t = texts.value;
  return navigator.push<CardThread>((page) => {
    return (
      <Sheet title={t.moveToAnotherNote} onClose={() => page.close()}>
        {notes.length === 0 && (
          <EmptyState icon={noteIcon} title={t.noOtherNotesYet} message={t.createNoteFirstToMoveItems} />
        )}
        <div class="note-picker">
          {notes.map((note) => (
            <StickyNotePickerCard
              key={note.id}
              thread={note}
              items={items.get(note.id) ?? []}
              onPress={() => page.close(note)}
            />
          ))}
        </div>
      </Sheet>
    );
  }, 'sheet');
}
