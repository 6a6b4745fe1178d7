import image from 'icon:ic:outline-image';
import file from 'icon:ic:outline-insert-drive-file';
import voice from 'icon:ic:outline-mic';
import place from 'icon:ic:outline-place';
import video from 'icon:ic:outline-videocam';
import { messageLabel } from '#features/cards/appearance';
import type { CardMessage } from '#features/cards/core';
import { hasLongLine, Icon, LinkedText, textSegments } from '#ui_kit';

interface ChatBubbleContentProps {
  readonly message: CardMessage;
  readonly onOpenLink: (href: string) => void;
}

const mediaIcons = { file, image, video, voice, location: place } as const;

export function ChatBubbleContent({ message, onOpenLink }: ChatBubbleContentProps) {
  const { contentType } = message;
  if (contentType in mediaIcons) {
    return (
      <span class="chat-bubble-media">
        <Icon icon={mediaIcons[contentType as keyof typeof mediaIcons]} size={20} />
        <span dir="auto">{messageLabel(message)}</span>
      </span>
    );
  }
  return (
    <p class="chat-bubble-text" dir="auto" data-long-line={hasLongLine(message.content) || undefined}>
      <LinkedText segments={textSegments(message.content)} onOpenLink={onOpenLink} />
    </p>
  );
}
