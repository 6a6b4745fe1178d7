import './GroupedExpandableNote.css';

interface GroupedExpandableNoteProps {
  readonly text: string | undefined;
  readonly isExpanded: boolean;
}

/** An explanation that unfolds under its row or title; a `GroupedInfoButton` opens it. */
export function GroupedExpandableNote({ text, isExpanded }: GroupedExpandableNoteProps) {
  return (
    <div class="grouped-expandable-note" data-open={isExpanded && !!text} inert={!isExpanded}>
      <div class="grouped-expandable-note-clip">
        <p class="grouped-expandable-note-text">{text}</p>
      </div>
    </div>
  );
}
