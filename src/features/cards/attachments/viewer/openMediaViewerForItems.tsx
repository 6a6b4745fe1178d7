import { CardAttachment, type CardMessage } from '#features/cards/core';
import { transferFiles, transferOf } from '#features/cards/sync';
import { prepareOnce, showTransientMessage } from '#ui_kit';
import type { AttachmentItemActions } from '../file_preview/AttachmentItemActions';
import type { AttachmentViewServices } from '../file_preview/AttachmentViewServices';
import { fetchAttachment, isFetchable } from '../transfers/fetchAttachment';
import { transferText } from '../transfers/transferText';
import { pauseAllMediaPlayback } from '../voice/mediaPlayback';
import { MediaAddresses } from './MediaAddresses';

const firstPictureMillis = 180;

/**
 * Shows the photos and videos among the items in full size, first the tapped one; resolves when the viewer closes.
 * `findOrigin` gives the element that shows an item on the page, for as long as it does.
 */
export async function openMediaViewerForItems(
  services: AttachmentViewServices,
  items: readonly CardMessage[],
  tappedId: string,
  findOrigin: (id: string) => Element | null,
  place: AttachmentItemActions = {},
): Promise<void> {
  const media = items.filter(({ attachment }) => CardAttachment.isPicture(attachment));
  const firstIndex = media.findIndex(({ id }) => id === tappedId);
  const first = media[firstIndex];
  if (!first || !(await isToSee(services, first))) return;
  pauseAllMediaPlayback();
  const addresses = new MediaAddresses(services.files);
  const isLate = new Promise((resolve) => setTimeout(resolve, firstPictureMillis));
  const prepared = await prepareOnce(() =>
    Promise.all([
      import('./MediaViewer'),
      Promise.race([Promise.all([addresses.small(first), isDrawn(findOrigin(tappedId))]), isLate]),
    ]),
  );
  if (!prepared) return addresses.release();
  const [{ MediaViewer }] = prepared;
  const viewer = { services, items: media, firstIndex, addresses, findOrigin, place };
  const next = await services.navigator.push<() => unknown>(
    (page) => <MediaViewer {...viewer} page={page} />,
    'dialog',
  );
  addresses.release();
  await next?.();
}

/** Of a photo that just arrives, only the picture on the page tells the proportions. */
async function isDrawn(place: Element | null): Promise<void> {
  await place
    ?.querySelector('img')
    ?.decode()
    .catch(() => {});
}

/** A photo of which nothing is here yet is fetched into its place first, where the user sees it come. */
async function isToSee(services: AttachmentViewServices, { attachment }: CardMessage): Promise<boolean> {
  const { files } = services;
  if (!attachment || !isFetchable(files, attachment)) return true;
  if (attachment.type === 'video') return fetchAttachment(services, attachment);
  const hashes = CardAttachment.referencedBlobHashes(attachment);
  if (hashes.some((hash) => files.has(hash))) return true;
  await transferFiles.peek()?.(hashes.toReversed()); // The small picture comes first.
  const transfer = transferOf(hashes);
  if (transfer) showTransientMessage(transferText(transfer).description); // It did not come: why?
  return false;
}
