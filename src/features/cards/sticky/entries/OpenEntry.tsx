import { useComputed } from '@preact/signals';
import { EntryRowHandle } from '#features/cards/todos';
import { texts } from '#l10n';
import { nameFromText } from '#ui_kit';
import type { NoteItem } from '../state/NoteItems';
import type { StickyNoteState } from '../state/StickyNoteState';
import { EntryReminderButton } from './EntryReminder';
import { StickyEntryRow } from './StickyEntryRow';
import { showEntryMenu } from './showEntryMenu';

interface OpenEntryProps {
  readonly item: NoteItem;
  readonly note: StickyNoteState;
}

/** An open todo or idea with its reminder, and with the handle that carries it and opens its menu. */
export function OpenEntry({ item, note }: OpenEntryProps) {
  const end = (
    <>
      <EntryReminderButton item={item} note={note} />
      <OpenEntryHandle item={item} note={note} />
    </>
  );
  return <StickyEntryRow item={item} note={note} end={end} />;
}

function OpenEntryHandle({ item, note }: OpenEntryProps) {
  const { type, content } = item.message.value;
  const { todoEmptyPlaceholder, ideaEmptyPlaceholder } = texts.value;
  const name = nameFromText(content) || (type === 'todo' ? todoEmptyPlaceholder : ideaEmptyPlaceholder);
  const color = useComputed(() => note.groups.colorOf(item.message.value)).value; // The card changes more often.
  return <EntryRowHandle name={name} color={color} onPress={(button) => void showEntryMenu(note, item.id, button)} />;
}
