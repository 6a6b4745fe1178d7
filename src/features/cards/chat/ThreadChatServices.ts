import type {
  AttachmentServices,
  AttachmentViewServices,
  CameraServices,
  VoiceRecordServices,
} from '#features/cards/attachments';
import type { CardsChangeNotifier } from '#features/cards/core';
import type { ReminderServices } from '#features/cards/reminders';
import type { PickFile, UrlLauncher } from '#platform';

/** What a conversation needs. */
export interface ThreadChatServices
  extends ReminderServices,
    AttachmentServices,
    AttachmentViewServices,
    CameraServices,
    VoiceRecordServices {
  readonly changes: CardsChangeNotifier;
  readonly pickFile: PickFile;
  readonly urlLauncher: UrlLauncher;
}
