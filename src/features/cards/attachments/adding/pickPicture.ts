import type { PickFile } from '#platform';
import { showTransientMessage } from '#ui_kit';
import { withPictureWorker } from '../pictures/withPictureWorker';
import { AttachmentFailure, attachmentFailureText, checkContent } from './AttachmentFailure';
import { imageTypeOf } from './fileTypes';

/**
 * Lets the user choose one picture, for example for a background, in a form that every device shows. Null when there is
 * none; the user knows why. Has to follow a tap at once.
 */
export async function pickPicture(pickFile: PickFile): Promise<Blob | null> {
  const [file] = await pickFile.pick({ accept: 'image/*' });
  if (!file) return null;
  try {
    await checkContent(file, 'image');
    const type = await imageTypeOf(file, file.name);
    const picture = await withPictureWorker((pictures) => pictures.convert(file, type));
    if (typeof picture === 'string') throw new AttachmentFailure(picture, 'image');
    return picture;
  } catch (error) {
    showTransientMessage(attachmentFailureText(error, 'image'));
    return null;
  }
}
