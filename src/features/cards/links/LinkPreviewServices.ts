import type { Preferences, UrlLauncher } from '#platform';
import type { LinkPreviewService } from './LinkPreviewService';

export interface LinkPreviewServices {
  readonly linkPreviews: LinkPreviewService;
  readonly preferences: Preferences;
  readonly urlLauncher: UrlLauncher;
}
