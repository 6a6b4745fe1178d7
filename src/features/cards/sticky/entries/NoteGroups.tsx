import './NoteGroups.css';
import { useComputed } from '@preact/signals';
import type { RefObject } from 'preact';
import { TodoGroupSwitcherBar, useGroupSwipe } from '#features/cards/todos';
import { texts } from '#l10n';
import { hapticSelectionIfEnabled, Pressable, showFloatingSnackBar } from '#ui_kit';
import type { StickyNoteState } from '../state/StickyNoteState';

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
    const { current: area } = page;
    if (!area) return;
    const place = rowInTheMiddle(area);
    const isToldAbove = isInSight(area, area.querySelector('.todo-group-bar'));
    const id = groups.neighbourOf(view.selectedGroupId.value, step);
    select(id);
    const shown = groups.entries.find((entry) => entry.id === id);
    if (!shown || isToldAbove) return;
    // What went out of sight was meant to stay, perhaps, and the line that says why is far above.
    const { onlyGroupShown, showAll } = texts.value;
    const goBack = () => {
      select(null);
      if (place) note.reveal(place);
    };
    const action = { label: showAll, onPress: goBack };
    showFloatingSnackBar(onlyGroupShown(groups.nameOf(shown)), { action });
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

/** Whether something within a scrolled page has not left it at its upper end. */
function isInSight(page: Element, part: Element | null): boolean {
  return part !== null && part.getBoundingClientRect().bottom > page.getBoundingClientRect().top;
}

function rowInTheMiddle(page: Element): string | undefined {
  const { x, y, width, height } = page.getBoundingClientRect();
  const row = document.elementFromPoint(x + width / 2, y + height / 2)?.closest<HTMLElement>('[data-row]');
  return row?.dataset.row;
}
