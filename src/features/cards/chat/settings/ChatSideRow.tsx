import './ChatSideRow.css';
import { usePictureUrl } from '#features/cards/appearance';
import { pickPicture } from '#features/cards/attachments';
import type { CardMessageAuthor } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { InlineEdit, Pressable, showFloatingSnackBar, ThreadAvatar } from '#ui_kit';
import { chatSideDisplayName } from '../state/chatSideDisplayName';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { askAppearanceScope } from './askAppearanceScope';
import { cropAvatar } from './CardAvatarCropDialog';
import type { ChatAppearance } from './ChatAppearance';

interface ChatSideRowProps {
  readonly author: CardMessageAuthor;
  readonly chat: ThreadChatPageState;
  readonly appearance: ChatAppearance;
}

/** The picture and the name of one side; both can be changed where they stand. */
export function ChatSideRow({ author, chat, appearance }: ChatSideRowProps) {
  const settings = chat.settings.value;
  const isSender = author === 'sender';
  const defaultName = isSender ? allTexts.value.me : allTexts.value.them;
  const name = chatSideDisplayName(settings, author);
  const path = isSender ? settings.senderAvatarPath : settings.receiverAvatarPath;
  const picture = usePictureUrl(chat.services.files, path, 'card');
  const rename = (text: string) => {
    const ownName = text.trim() === defaultName ? '' : text.trim();
    appearance.changeShared({ [isSender ? 'senderName' : 'receiverName']: ownName });
  };
  return (
    <div class="chat-side-row">
      <Pressable
        class="chat-side-row-avatar"
        aria-label={`${allTexts.value.uploadImage}: ${name}`}
        onPress={() => void changeChatAvatar(author, chat, appearance)}
      >
        <ThreadAvatar name={name} picture={picture} />
      </Pressable>
      <InlineEdit
        label={defaultName}
        value={name === defaultName ? '' : name}
        allowsEmpty
        onType={rename}
        onSubmit={rename}
      />
    </div>
  );
}

async function changeChatAvatar(
  author: CardMessageAuthor,
  chat: ThreadChatPageState,
  appearance: ChatAppearance,
): Promise<void> {
  const { navigator, pickFile } = chat.services;
  const file = await pickPicture(pickFile);
  if (!file) return;
  const picture = await cropAvatar(navigator, file).catch(() => showFloatingSnackBar(allTexts.value.pictureUnreadable));
  const name = chatSideDisplayName(chat.settings.peek(), author);
  const scope = picture && (await askAppearanceScope(navigator, name));
  if (!scope) return;
  await chat.run(async () => {
    const path = await appearance.addPicture(picture);
    if (path) await appearance.setAvatar(scope, author, path);
  });
}
