import './DragHandle.css';
import lines from 'icon:f7:line-horizontal-3';
import { Icon } from '#ui_kit';

/** Drags its row at once; the arrow keys move the row by one place. */
export function DragHandle({ label }: { readonly label: string }) {
  return (
    <button type="button" class="drag-handle" data-row-handle aria-label={label}>
      <Icon icon={lines} size={20} />
    </button>
  );
}
