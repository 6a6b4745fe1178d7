import type { CardMessage } from '#features/cards/core';
import type { AttachmentItemActions } from './AttachmentItemActions';
import type { AttachmentViewServices } from './AttachmentViewServices';

/** Shows what is in the file of an item; resolves when the page is left. */
export async function openFileAttachmentPreview(
  services: AttachmentViewServices,
  item: CardMessage,
  place: AttachmentItemActions = {},
): Promise<void> {
  const { attachment } = item;
  if (attachment?.type !== 'file') return;
  const { FileAttachmentPreviewPage } = await import('./FileAttachmentPreviewPage');
  const next = await services.navigator.push<() => unknown>((page) => (
    <FileAttachmentPreviewPage services={services} item={item} file={attachment} place={place} page={page} />
  ));
  await next?.();
}
