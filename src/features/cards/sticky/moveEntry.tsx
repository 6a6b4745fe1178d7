import './moveEntry.css';
import check from 'icon:f7:checkmark';
import noteIcon from 'icon:ic:outline-sticky-note-2';
import { type CardMessage, CardTodoGroup } from '#features/cards/core';
import { todoGroupColor } from '#features/cards/todos';
import { texts } from '#l10n';
import { GroupedCard, Icon, Pressable, SettingsRow, Sheet, showFloatingSnackBar } from '#ui_kit';
import type { StickyNoteState } from './StickyNoteState';
import { showNotePicker } from './showNotePicker';

/** Asks for another note and brings an entry there. */
export async function moveToAnotherNote(note: StickyNoteState, id: string): Promise<void> {
  note.finishEditing();
  const target = await showNotePicker(note.services, note.thread.value);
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
