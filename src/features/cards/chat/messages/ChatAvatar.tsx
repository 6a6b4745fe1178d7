import './ChatAvatar.css';
import { usePictureUrl } from '#features/cards/appearance';
import type { CardMessageAuthor } from '#features/cards/core';
import type { FileStore } from '#platform';
import { ThreadAvatar } from '#ui_kit';
import { chatSideDisplayName } from '../state/chatSideDisplayName';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';

interface ChatAvatarProps {
  readonly author: CardMessageAuthor;
  readonly chat: ThreadChatPageState;
  /** Those who listen need not hear it with each message. */
  readonly isNamed?: boolean;
}

/** The picture of one side of the conversation. Every message has one, so it looks for a file only where there is one. */
export function ChatAvatar({ author, chat, isNamed = true }: ChatAvatarProps) {
  const settings = chat.settings.value;
  const path = author === 'sender' ? settings.senderAvatarPath : settings.receiverAvatarPath;
  const name = chatSideDisplayName(settings, author);
  const look = { name, isNamed };
  return path ? <AvatarPicture {...look} path={path} files={chat.services.files} /> : <Placeholder {...look} />;
}

interface PlaceholderProps {
  readonly name: string;
  readonly isNamed: boolean;
}

interface AvatarPictureProps extends PlaceholderProps {
  readonly path: string;
  readonly files: FileStore;
}

function AvatarPicture({ name, isNamed, path, files }: AvatarPictureProps) {
  const url = usePictureUrl(files, path, 'card');
  if (!url) return <Placeholder name={name} isNamed={isNamed} />;
  return <img class="chat-avatar" src={url} alt={name} title={name} aria-hidden={!isNamed} />;
}

function Placeholder({ name, isNamed }: PlaceholderProps) {
  return (
    <span class="chat-avatar" role="img" aria-label={name} title={name} aria-hidden={!isNamed}>
      <ThreadAvatar name={name} />
    </span>
  );
}
