import type { CardMessage } from '#features/cards/core';
import { prepareOnce } from '#ui_kit';
import { arrived } from '../adding/arrivingItems';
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
  const prepared = await prepareOnce(() =>
    Promise.all([arrived(attachment), import('./FileAttachmentPreviewPage')] as const),
  );
  const [file, { FileAttachmentPreviewPage }] = prepared ?? [null, {}];
  if (!file || !FileAttachmentPreviewPage) return;
  const next = await services.navigator.push<() => unknown>((page) => (
    <FileAttachmentPreviewPage services={services} item={item} file={file} place={place} page={page} />
  ));
  await next?.();
}
