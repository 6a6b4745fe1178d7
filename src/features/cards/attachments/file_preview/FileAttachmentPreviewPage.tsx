import './FileAttachmentPreviewPage.css';
import share from 'icon:ic:round-ios-share';
import more from 'icon:ic:round-more-horiz';
import { useSignal } from '@preact/signals';
import type { CardFileAttachment, CardMessage } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { GroupedPageHeader, IconButton, type OpenPage } from '#ui_kit';
import { shareAttachment } from '../sharing/shareAttachment';
import type { AttachmentItemActions } from './AttachmentItemActions';
import type { AttachmentViewServices } from './AttachmentViewServices';
import { FilePreviewBody } from './FilePreviewBody';
import { showFilePreviewMenu } from './showFilePreviewMenu';

interface FileAttachmentPreviewPageProps {
  readonly services: AttachmentViewServices;
  readonly item: CardMessage;
  readonly file: CardFileAttachment;
  readonly place: AttachmentItemActions;
  /** Closes with what the user wants to do on the page below. */
  readonly page: OpenPage<() => unknown>;
}

export function FileAttachmentPreviewPage({ services, item, file, place, page }: FileAttachmentPreviewPageProps) {
  const t = allTexts.value;
  const isBusy = useSignal(false);
  const run = async (action: () => Promise<unknown>) => {
    isBusy.value = true;
    await action().finally(() => {
      isBusy.value = false;
    });
  };
  const openMenu = async (button: Element) => {
    const next = await showFilePreviewMenu(services, button, item, file, place);
    if (next) page.close(next);
  };
  return (
    <main class="file-preview">
      <GroupedPageHeader
        title={file.fileName?.trim() || t.attachmentFile}
        onBack={() => page.close()}
        action={
          <div class="file-preview-actions">
            <IconButton
              icon={share}
              label={t.commonShare}
              disabled={isBusy.value}
              onPress={() => void run(() => shareAttachment(services, file))}
            />
            <IconButton
              icon={more}
              label={t.moreActions}
              disabled={isBusy.value}
              onPress={(button) => void run(() => openMenu(button))}
            />
          </div>
        }
      />
      <FilePreviewBody item={item} file={file} files={services.files} />
    </main>
  );
}
