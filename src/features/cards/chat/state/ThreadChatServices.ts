import type {
  AttachmentServices,
  AttachmentViewServices,
  CameraServices,
  VoiceRecordServices,
} from '#features/cards/attachments';
import type { CardsChangeNotifier } from '#features/cards/core';
import type { LinkPreviewServices } from '#features/cards/links';
import type { ReminderServices } from '#features/cards/reminders';
import type { PickFile } from '#platform';

/** What a conversation needs. */
export interface ThreadChatServices
  extends ReminderServices,
    AttachmentServices,
    AttachmentViewServices,
    CameraServices,
    LinkPreviewServices,
    VoiceRecordServices {
  readonly changes: CardsChangeNotifier;
  readonly pickFile: PickFile;
}
