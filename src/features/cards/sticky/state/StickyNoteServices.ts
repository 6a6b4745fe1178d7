import type { AttachmentServices, CameraServices } from '#features/cards/attachments';
import type { CardsChangeNotifier } from '#features/cards/core';
import type { LinkPreviewServices } from '#features/cards/links';
import type { ReminderServices } from '#features/cards/reminders';
import type { PickFile, SaveFile, Share } from '#platform';
import type { NoteSettingsStore } from './NoteSettingsStore';

/** What a note needs. */
export interface StickyNoteServices extends ReminderServices, AttachmentServices, CameraServices, LinkPreviewServices {
  readonly changes: CardsChangeNotifier;
  readonly noteSettings: NoteSettingsStore;
  readonly pickFile: PickFile;
  readonly saveFile: SaveFile;
  readonly share: Share;
}
