import './NoteReminder.css';
import { useComputed } from '@preact/signals';
import { editCardReminder, ReminderChip, shownReminder } from '#features/cards/reminders';
import type { StickyNoteState } from './state/StickyNoteState';

/** Tells below the title when the note itself reminds. */
export function NoteReminder({ note }: { readonly note: StickyNoteState }) {
  const { thread, services, isReadOnly } = note;
  const reminder = useComputed(() => shownReminder(services, { card: thread.value, item: null })).value;
  if (!reminder || isReadOnly) return null;
  const edit = () => {
    note.finishEditing();
    void editCardReminder(services, thread.peek());
  };
  return (
    <div class="note-reminder">
      <ReminderChip reminder={reminder} onPress={edit} />
    </div>
  );
}
