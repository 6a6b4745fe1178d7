import './CompletedSection.css';
import trash from 'icon:ic:round-delete-outline';
import { useComputed } from '@preact/signals';
import { passedMinutes } from '#features/cards/reminders';
import { EntrySectionHeader } from '#features/cards/todos';
import { formatCardListTime, formatDate, texts } from '#l10n';
import { daysBetween, Time } from '#platform';
import { IconButton, nameFromText, Pressable } from '#ui_kit';
import type { NoteItem } from '../state/NoteItems';
import type { StickyNoteState } from '../state/StickyNoteState';
import { deleteCompletedTodos } from './deleteEntry';
import { EntryList } from './EntryList';
import { showCompletedTodoActions } from './moveEntry';
import { StickyEntryRow } from './StickyEntryRow';

/** What was done, the latest first. */
export function CompletedSection({ note }: { readonly note: StickyNoteState }) {
  const { view } = note;
  const items = view.completed.value;
  if (items.length === 0) return null;
  const isAllDone = view.openTodos.value.length + view.openIdeas.value.length === 0;
  return (
    <>
      {isAllDone && <p class="note-all-done">{texts.value.allDone}</p>}
      {view.isCompletedShown && (
        <EntrySectionHeader
          label={texts.value.completed}
          color="color-mix(in srgb, var(--color-on-surface) 35%, transparent)"
          count={items.length}
          isCollapsed={view.isCompletedCollapsed}
          onToggle={() => view.toggleCompletedCollapsed()}
          end={
            !note.isReadOnly && (
              <IconButton
                icon={trash}
                iconSize={18}
                label={texts.value.deleteCompletedTodos}
                onPress={() => void deleteCompletedTodos(note)}
              />
            )
          }
        />
      )}
      {view.isCompletedShown && !view.isCompletedCollapsed && (
        <EntryList label={texts.value.completed} items={items} note={note} Row={CompletedEntry} />
      )}
    </>
  );
}

interface CompletedEntryProps {
  readonly item: NoteItem;
  readonly note: StickyNoteState;
}

/** The time at the end of the line opens the menu of the todo. */
function CompletedEntry({ item, note }: CompletedEntryProps) {
  const { content } = item.message.value;
  const time = useComputed(() => {
    passedMinutes.value;
    const { completedAt, createdAt } = item.message.value;
    return timeLabel(completedAt ?? createdAt, note.services.clock.now());
  }).value;
  const { more } = texts.value;
  const label = (
    <Pressable
      class="completed-entry-time"
      title={more}
      aria-haspopup="dialog"
      aria-label={`${time}, ${more}: ${nameFromText(content)}`}
      onPress={() => void showCompletedTodoActions(note, item.id)}
    >
      {time}
    </Pressable>
  );
  return <StickyEntryRow item={item} note={note} end={label} />;
}

function timeLabel(time: Time, now: Time): string {
  if (daysBetween(time, now) <= 1) return formatCardListTime(time, now);
  const isThisYear = Time.toDate(time).getFullYear() === Time.toDate(now).getFullYear();
  return formatDate(time, isThisYear ? 'MMMd' : 'yMMMd');
}
