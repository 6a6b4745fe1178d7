import './FloatingAttachments.css';
import attached from 'icon:ic:round-attach-file';
import { allTexts } from '#l10n/later';
import { FloatingPlace, Icon, Pressable } from '#ui_kit';
import type { StickyNoteState } from '../state/StickyNoteState';
import { openNoteGallery } from './openNoteAttachment';

/** The button for the attachments of a note, for those who want it somewhere else than above the text. */
export function FloatingAttachments({ note }: { readonly note: StickyNoteState }) {
  const { noteSettings } = note.services;
  const count = note.view.media.value.length;
  if (note.isReadOnly || noteSettings.attachmentEntry !== 'floating' || count === 0) return null;
  const t = allTexts.value;
  return (
    <FloatingPlace
      class="floating-attachments"
      offset={noteSettings.floatingEntryOffset}
      diameter={noteSettings.floatingEntryDiameter}
      onMove={(offset) => noteSettings.saveFloatingEntryOffset(offset)}
    >
      <Pressable
        class="floating-attachments-button"
        aria-label={`${t.attachmentsView}. ${t.attachmentsCount(count)}`}
        onPress={() => void openNoteGallery(note)}
      >
        <Icon icon={attached} />
      </Pressable>
    </FloatingPlace>
  );
}
