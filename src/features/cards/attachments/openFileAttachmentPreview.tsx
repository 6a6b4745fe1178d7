import type { CardMessage } from '#features/cards/core';
import type { AttachmentItemActions } from './AttachmentItemActions';
import type { AttachmentViewServices } from './AttachmentViewServices';
import { arrived } from './arrivingItems';

/** Shows what is in the file of an item; resolves when the page is left. */
export async function openFileAttachmentPreview(
  services: AttachmentViewServices,
  item: CardMessage,
  place: AttachmentItemActions = {},
): Promise<void> {
  if (item.attachment?.type !== 'file') return;
  const [file, { FileAttachmentPreviewPage }] = await Promise.all([
    arrived(item.attachment),
    import('./FileAttachmentPreviewPage'),
  ]);
  if (!file) return;
  const next = await services.navigator.push<() => unknown>((page) => (
    <FileAttachmentPreviewPage services={services} item={item} file={file} place={place} page={page} />
  ));
  await next?.();
}
