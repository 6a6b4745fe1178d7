import { LinkPreviewService } from '#features/cards/links';
import { RelayHttpTransport } from '#platform';

/** One for all pages, so that none fetches what another has. */
export const linkPreviews = new LinkPreviewService(new RelayHttpTransport(), () => navigator.storage.getDirectory());
