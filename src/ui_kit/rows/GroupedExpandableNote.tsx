import './GroupedExpandableNote.css';
import { Unfolding } from './Unfolding';

interface GroupedExpandableNoteProps {
  readonly text: string;
  readonly isExpanded: boolean;
}

/** An explanation that unfolds under its row or title; a `GroupedInfoButton` opens it. */
export function GroupedExpandableNote({ text, isExpanded }: GroupedExpandableNoteProps) {
  return (
    <Unfolding isOpen={isExpanded}>
      <p class="grouped-expandable-note">{text}</p>
    </Unfolding>
  );
}
