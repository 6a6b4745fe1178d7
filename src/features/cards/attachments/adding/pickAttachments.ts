import type { PickFile } from '#platform';
import type { AttachmentServices } from './AttachmentServices';
import { type AttachmentTarget, addAttachments } from './addAttachments';

interface PickServices extends AttachmentServices {
  readonly pickFile: PickFile;
}

/** Lets the user choose photos and videos, or files of any kind, and adds them. Has to follow a tap at once. */
export async function pickAttachments(
  services: PickServices,
  from: 'gallery' | 'files',
  target: () => AttachmentTarget,
): Promise<void> {
  const isGallery = from === 'gallery';
  const files = await services.pickFile.pick({ accept: isGallery ? 'image/*,video/*' : '', isMultiple: true });
  if (files.length > 0) await addAttachments(services, target(), files, isGallery ? {} : { kind: 'file' });
}
