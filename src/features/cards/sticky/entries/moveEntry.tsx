import './moveEntry.css';
import check from 'icon:f7:checkmark';
import noteIcon from 'icon:ic:outline-sticky-note-2';
import trash from 'icon:ic:round-delete-outline';
import { type CardMessage, CardTodoGroup } from '#features/cards/core';
import { todoGroupColor } from '#features/cards/todos';
import { texts } from '#l10n';
import { GroupedCard, Icon, Pressable, SettingsRow, Sheet, showFloatingSnackBar } from '#ui_kit';
import { moveToNote } from '../state/moveToNote';
import type { StickyNoteState } from '../state/StickyNoteState';
import { deleteEntry } from './deleteEntry';
import { showNotePicker } from './showNotePicker';

/** Asks for another note and brings an entry there. */
export async function moveToAnotherNote(note: StickyNoteState, id: string): Promise<void> {
  const message = note.items.find(id);
  note.finishEditing();
  const target = await showNotePicker(note.services, note.thread.value);
  if (!target) return;
  const isMoved = await moveToNote(note, message, target);
  const { movedToName, moveFailedTryLater, untitledNote } = texts.value;
  const title = target.title.trim() || untitledNote;
  showFloatingSnackBar(isMoved ? movedToName(title) : moveFailedTryLater, { duration: 4000 });
}

/** Offers the groups of this note, other notes, and to delete it. */
export async function showCompletedTodoActions(note: StickyNoteState, id: string): Promise<void> {
  const message = note.items.find(id);
  if (!message || note.isReadOnly) return;
  const choice = await note.services.navigator.push<string | 'otherNote' | 'delete'>((page) => {
    return <MoveSheet note={note} message={message} onClose={(answer) => page.close(answer)} />;
  }, 'sheet');
  if (choice === 'otherNote') await moveToAnotherNote(note, id);
  else if (choice === 'delete') await deleteEntry(note, id);
  else if (choice !== undefined) note.entries.changeGroup(id, choice);
}

interface MoveSheetProps {
  readonly note: StickyNoteState;
  readonly message: CardMessage;
  readonly onClose: (choice?: string) => void;
}

function MoveSheet({ note, message, onClose }: MoveSheetProps) {
  const t = texts.value;
  const { groups, thread } = note;
  const current = CardTodoGroup.resolveId(thread.value.chatSettings.todoGroups, message.groupId);
  return (
    <Sheet title={groups.isOn ? t.moveToGroup : t.completedTask} onClose={() => onClose()}>
      <div class="move-sheet">
        {groups.isOn && (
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
        )}
        <GroupedCard>
          <SettingsRow icon={noteIcon} title={t.moveToAnotherNote} onPress={() => onClose('otherNote')} />
          <SettingsRow
            icon={trash}
            title={t.commonDelete}
            isDestructive
            hasChevron={false}
            onPress={() => onClose('delete')}
          />
        </GroupedCard>
      </div>
    </Sheet>
  );
}
