import './ChatAvatar.css';
import person from 'icon:ic:round-person';
import { usePictureUrl } from '#features/cards/appearance';
import type { CardMessageAuthor } from '#features/cards/core';
import { Icon } from '#ui_kit';
import { chatSideDisplayName } from './chatSideDisplayName';
import type { ThreadChatPageState } from './ThreadChatPageState';

interface ChatAvatarProps {
  readonly author: CardMessageAuthor;
  readonly chat: ThreadChatPageState;
}

/** The picture of one side of the conversation. */
export function ChatAvatar({ author, chat }: ChatAvatarProps) {
  const settings = chat.settings.value;
  const path = author === 'sender' ? settings.senderAvatarPath : settings.receiverAvatarPath;
  const url = usePictureUrl(chat.services.files, path, 'card');
  const name = chatSideDisplayName(settings, author);
  if (url) return <img class="chat-avatar" src={url} alt={name} title={name} />;
  return (
    <span class="chat-avatar" role="img" aria-label={name} title={name}>
      <Icon icon={person} />
    </span>
  );
}
