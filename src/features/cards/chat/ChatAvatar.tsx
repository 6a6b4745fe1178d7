import './ChatAvatar.css';
import { usePictureUrl } from '#features/cards/appearance';
import type { CardMessageAuthor } from '#features/cards/core';
import type { FileStore } from '#platform';
import { ThreadAvatar } from '#ui_kit';
import { chatSideDisplayName } from './chatSideDisplayName';
import type { ThreadChatPageState } from './ThreadChatPageState';

interface ChatAvatarProps {
  readonly author: CardMessageAuthor;
  readonly chat: ThreadChatPageState;
}

/** The picture of one side of the conversation. Every message has one, so it looks for a file only where there is one. */
export function ChatAvatar({ author, chat }: ChatAvatarProps) {
  const settings = chat.settings.value;
  const path = author === 'sender' ? settings.senderAvatarPath : settings.receiverAvatarPath;
  const name = chatSideDisplayName(settings, author);
  return path ? <AvatarPicture name={name} path={path} files={chat.services.files} /> : placeholder(name);
}

interface AvatarPictureProps {
  readonly name: string;
  readonly path: string;
  readonly files: FileStore;
}

function AvatarPicture({ name, path, files }: AvatarPictureProps) {
  const url = usePictureUrl(files, path, 'card');
  return url ? <img class="chat-avatar" src={url} alt={name} title={name} /> : placeholder(name);
}

function placeholder(name: string) {
  return (
    <span class="chat-avatar" role="img" aria-label={name} title={name}>
      <ThreadAvatar name={name} />
    </span>
  );
}
