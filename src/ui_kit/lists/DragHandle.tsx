import './DragHandle.css';
import lines from 'icon:f7:line-horizontal-3';
import { texts } from '#l10n';
import { Icon, type Navigator, Pressable, showAnchoredPopover } from '#ui_kit';
import { MoveButtons } from './MoveButtons';

interface DragHandleProps {
  /** What it moves. */
  readonly name: string;
  readonly navigator: Navigator;
}

/** Drags its row at once; the arrow keys move the row by one place, as do the arrows that a tap offers. */
export function DragHandle({ name, navigator }: DragHandleProps) {
  const showArrows = (handle: HTMLButtonElement) => {
    const size = { width: 168, maxHeight: 60 };
    void showAnchoredPopover(navigator, handle, size, () => <MoveButtons row={handle} name={name} />);
  };
  return (
    <Pressable
      class="drag-handle"
      data-row-handle
      aria-haspopup="dialog"
      aria-label={texts.value.moveNamed(name)}
      onPress={showArrows}
    >
      <Icon icon={lines} size={20} />
    </Pressable>
  );
}
