import type { Clock, FileStore, Preferences, SaveFile, Share, UrlLauncher } from '#platform';
import type { Navigator } from '#ui_kit';

/** What it takes to look at attachments and to hand them out. */
export interface AttachmentViewServices {
  readonly clock: Clock;
  readonly files: FileStore;
  readonly navigator: Navigator;
  readonly preferences: Preferences;
  readonly saveFile: SaveFile;
  readonly share: Share;
  readonly urlLauncher: UrlLauncher;
}
