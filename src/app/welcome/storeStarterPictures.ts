import { importAttachment } from '#features/cards/attachments';
import type { CardMessage } from '#features/cards/core';
import type { ShownTexts } from '#l10n';
import type { FileStore } from '#platform';

type PictureItem = Pick<CardMessage, 'type' | 'contentType' | 'content' | 'attachment'>;

/** Four pictures with their captions, as items of a card. One that cannot be fetched or stored is left out. */
export async function storeStarterPictures(files: FileStore, texts: ShownTexts): Promise<readonly PictureItem[]> {
  const pictures = [
    ['receipt', texts.sampleAttachmentDesk],
    ['whiteboard', texts.sampleAttachmentInspiration],
    ['travel', texts.sampleAttachmentTravel],
    ['map', texts.sampleAttachmentMap],
  ] as const;
  const items = await Promise.all(
    pictures.map(async ([name, content]): Promise<PictureItem | null> => {
      try {
        const response = await fetch(`/assets/images/starter_attachment_${name}.jpg`);
        if (!response.ok) throw new Error(`The picture ${name} is not there: ${response.status}`);
        const file = new File([await response.blob()], `${name}.jpg`, { type: 'image/jpeg' });
        const attachment = await importAttachment({ files }, file, 'image');
        return { type: 'media', contentType: 'image', content, attachment };
      } catch (error) {
        console.warn('A first picture is left out', error);
        return null;
      }
    }),
  );
  return items.filter((item) => item !== null);
}
