import type { CardMessage } from '#features/cards/core';
import { prepareOnce } from '#ui_kit';
import type { AttachmentItemActions } from '../file_preview/AttachmentItemActions';
import type { AttachmentViewServices } from '../file_preview/AttachmentViewServices';
import { pauseAllMediaPlayback } from '../voice/mediaPlayback';

/** Shows all photos, videos, files and recordings among a card's items; resolves when the page is left. */
export async function openMediaGallery(
  services: AttachmentViewServices,
  items: readonly CardMessage[],
  place: AttachmentItemActions,
): Promise<void> {
  pauseAllMediaPlayback();
  const prepared = await prepareOnce(() => import('./CardMediaGalleryPage'));
  if (!prepared) return;
  const { CardMediaGalleryPage } = prepared;
  const next = await services.navigator.push<() => unknown>((page) => (
    <CardMediaGalleryPage services={services} items={items} place={place} page={page} />
  ));
  await next?.();
}
