import './HelpSheet.css';
import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { GroupedExpandableNote } from '../rows/GroupedExpandableNote';
import { GroupedInfoButton } from '../rows/GroupedInfoButton';
import { Sheet } from './Sheet';

interface HelpSheetProps {
  readonly title: string;
  /** Unfolds under the title when the user asks for it. */
  readonly help: string;
  readonly onClose: () => void;
  readonly children: ComponentChildren;
}

/** Groups of rows below each other, with an explanation at hand. */
export function HelpSheet({ title, help, onClose, children }: HelpSheetProps) {
  const isExplained = useSignal(false);
  const info = (
    <GroupedInfoButton
      subject={title}
      isActive={isExplained.value}
      onPress={() => {
        isExplained.value = !isExplained.value;
      }}
    />
  );
  return (
    <Sheet title={title} action={info} onClose={onClose}>
      <GroupedExpandableNote text={help} isExpanded={isExplained.value} />
      <div class="help-sheet-groups">{children}</div>
    </Sheet>
  );
}
