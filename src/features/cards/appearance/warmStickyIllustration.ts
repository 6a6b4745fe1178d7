import { normalizeStickyIllustrationId, stickyBackgroundAssetPath } from './stickyIllustrations';

/** Fetches and decodes the picture of a page ahead, so that it is there in the page's first frame. */
export function warmStickyIllustration(id: string): void {
  const known = normalizeStickyIllustrationId(id);
  if (!known) return;
  const picture = new Image();
  picture.src = stickyBackgroundAssetPath(known, 'page');
  picture.decode().catch(() => {}); // The page shows then what it can.
}
