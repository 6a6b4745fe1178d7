import './NoteGroups.css';
import { useComputed } from '@preact/signals';
import type { RefObject } from 'preact';
import { TodoGroupSwitcherBar, useGroupSwipe } from '#features/cards/todos';
import { texts } from '#l10n';
import { hapticSelectionIfEnabled, Pressable } from '#ui_kit';
import type { StickyNoteState } from './StickyNoteState';

interface NoteGroupsProps {
  readonly note: StickyNoteState;
  /** Swiping over it goes from group to group. */
  readonly page: RefObject<HTMLElement | null>;
}

/** The groups of a note, one of which may be chosen. Those with marked items stand out. */
export function NoteGroups({ note, page }: NoteGroupsProps) {
  const { groups, view, search, items } = note;
  const select = (id: string | null) => {
    note.finishEditing();
    view.selectGroup(id);
  };
  useGroupSwipe(page, (step) => {
    if (!groups.isOn) return;
    hapticSelectionIfEnabled();
    select(groups.neighbourOf(view.selectedGroupId.value, step));
  });
  const highlightedIds = useComputed(() => {
    const marked = items.list.filter(({ id }) => search.markedIds.value.has(id));
    return new Set(marked.map(({ message }) => view.groupIdOf(message.value)));
  });
  const selectedId = view.selectedGroupId.value;
  const selected = groups.entries.find(({ id }) => id === selectedId);
  return (
    <>
      <TodoGroupSwitcherBar
        groups={groups}
        selectedId={selectedId}
        highlightedIds={highlightedIds.value}
        onSelect={select}
      />
      {selected && view.hidesOtherGroups.value && (
        <p class="note-group-only">
          <span>{texts.value.onlyGroupShown(groups.nameOf(selected))}</span>
          <Pressable class="note-group-all" onPress={() => select(null)}>
            {texts.value.showAll}
          </Pressable>
        </p>
      )}
    </>
  );
}
