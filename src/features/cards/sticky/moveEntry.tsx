import './moveEntry.css';
import check from 'icon:f7:checkmark';
import noteIcon from 'icon:ic:outline-sticky-note-2';
import { CardIconBadge } from '#features/cards/appearance';
import { type CardMessage, type CardThread, CardTodoGroup } from '#features/cards/core';
import { todoGroupColor } from '#features/cards/todos';
import { texts } from '#l10n';
import { EmptyState, GroupedCard, Icon, Pressable, SettingsRow, Sheet, showFloatingSnackBar } from '#ui_kit';
import type { StickyNoteState } from './StickyNoteState';

const mostNotes = 80;

/** Asks for another note and brings an entry there. */
export async function moveToAnotherNote(note: StickyNoteState, id: string): Promise<void> {
  note.finishEditing();
  const { cards, navigator } = note.services;
  const here = note.thread.value.id;
  const threads = await cards.loadThreads();
  const targets = threads.filter((thread) => thread.id !== here && !thread.isArchived && !thread.deletedAt);
  const target = await navigator.push<CardThread>((page) => {
    return <NotePickerSheet notes={targets.slice(0, mostNotes)} onClose={(choice) => page.close(choice)} />;
  }, 'sheet');
  if (!target) return;
  const isMoved = await note.entries.moveToNote(id, target);
  const { movedToName, moveFailedTryLater, untitledNote } = texts.value;
  const title = target.title.trim() || untitledNote;
  showFloatingSnackBar(isMoved ? movedToName(title) : moveFailedTryLater, { duration: 4000 });
}

/** Offers the groups of this note, and other notes. */
export async function moveCompletedTodo(note: StickyNoteState, id: string): Promise<void> {
  const message = note.items.find(id);
  if (!message || note.isReadOnly) return;
  if (!note.groups.isOn) return moveToAnotherNote(note, id);
  const choice = await note.services.navigator.push<string | 'otherNote'>((page) => {
    return <MoveSheet note={note} message={message} onClose={(answer) => page.close(answer)} />;
  }, 'sheet');
  if (choice === 'otherNote') await moveToAnotherNote(note, id);
  else if (choice !== undefined) note.entries.changeGroup(id, choice);
}

interface MoveSheetProps {
  readonly note: StickyNoteState;
  readonly message: CardMessage;
  readonly onClose: (choice?: string) => void;
}

function MoveSheet({ note, message, onClose }: MoveSheetProps) {
  const { groups, thread } = note;
  const current = CardTodoGroup.resolveId(thread.value.chatSettings.todoGroups, message.groupId);
  return (
    <Sheet title={texts.value.moveToGroup} onClose={() => onClose()}>
      <div class="move-sheet">
        <GroupedCard>
          {groups.entries.map((entry) => {
            const isCurrent = (entry.group?.id ?? null) === current;
            return (
              <Pressable
                key={entry.id}
                feedback="fill"
                class="move-sheet-group"
                aria-pressed={isCurrent}
                onPress={() => onClose(entry.id)}
              >
                <span class="move-sheet-dot" style={{ background: todoGroupColor(groups.colorIndexOf(entry)) }} />
                <span class="move-sheet-name">{groups.nameOf(entry)}</span>
                {isCurrent && <Icon icon={check} size={18} />}
              </Pressable>
            );
          })}
        </GroupedCard>
        <GroupedCard>
          <SettingsRow icon={noteIcon} title={texts.value.moveToAnotherNote} onPress={() => onClose('otherNote')} />
        </GroupedCard>
      </div>
    </Sheet>
  );
}

interface NotePickerSheetProps {
  readonly notes: readonly CardThread[];
  readonly onClose: (note?: CardThread) => void;
}

function NotePickerSheet({ notes, onClose }: NotePickerSheetProps) {
  const t = texts.value;
  return (
    <Sheet title={t.moveToAnotherNote} onClose={() => onClose()}>
      {notes.length === 0 ? (
        <EmptyState icon={noteIcon} title={t.noOtherNotesYet} message={t.createNoteFirstToMoveItems} />
      ) : (
        <GroupedCard>
          {notes.map((note) => (
            <Pressable key={note.id} feedback="fill" class="note-picker-row" onPress={() => onClose(note)}>
              <CardIconBadge card={note} size={40} />
              <span class="note-picker-texts">
                <span class="note-picker-title">{note.title.trim() || t.untitledNote}</span>
                {note.preview && <span class="note-picker-preview">{note.preview}</span>}
              </span>
            </Pressable>
          ))}
        </GroupedCard>
      )}
    </Sheet>
  );
}
