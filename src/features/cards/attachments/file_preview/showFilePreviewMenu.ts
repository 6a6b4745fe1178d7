import save from 'icon:ic:outline-file-download';
import trash from 'icon:ic:round-delete-outline';
import quote from 'icon:ic:round-format-quote';
import type { CardFileAttachment, CardMessage } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { type MenuEntry, showAnchoredPopupMenu } from '#ui_kit';
import { saveAttachment } from '../sharing/saveAttachment';
import type { AttachmentItemActions } from './AttachmentItemActions';
import type { AttachmentViewServices } from './AttachmentViewServices';

/** Saves the file, or gives back what is to be done with its item once the preview has closed. */
export async function showFilePreviewMenu(
  services: AttachmentViewServices,
  button: Element,
  item: CardMessage,
  file: CardFileAttachment,
  { quote: cite, remove }: AttachmentItemActions,
): Promise<(() => unknown) | undefined> {
  const t = allTexts.value;
  const entries: readonly MenuEntry<'save' | 'quote' | 'delete'>[] = [
    { value: 'save', label: t.saveToFiles, icon: save },
    ...(cite ? [{ value: 'quote', label: t.messageQuote, icon: quote } as const] : []),
    ...(remove ? [{ value: 'delete', label: t.commonDelete, icon: trash, isDestructive: true } as const] : []),
  ];
  const chosen = await showAnchoredPopupMenu(services.navigator, button, entries, 230);
  if (chosen === 'save') await saveAttachment(services, file);
  if (chosen === 'quote') return () => cite?.(item);
  return chosen === 'delete' ? () => remove?.(item) : undefined;
}
