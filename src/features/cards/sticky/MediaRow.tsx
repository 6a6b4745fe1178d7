import file from 'icon:ic:round-attach-file';
import { messageLabel } from '#features/cards/appearance';
import { Icon } from '#ui_kit';
import type { NoteItem } from './NoteItems';

/** An item with an attachment, by its name. */
export function MediaRow({ item }: { readonly item: NoteItem }) {
  return (
    <li class="sticky-entry-row" data-row={item.id} data-type="media">
      <span class="sticky-entry-control">
        <Icon icon={file} size={20} />
      </span>
      <div class="sticky-entry-content">
        <div class="sticky-entry-text">
          <div class="sticky-entry-shown" dir="auto">
            {messageLabel(item.message.value)}
          </div>
        </div>
      </div>
    </li>
  );
}
