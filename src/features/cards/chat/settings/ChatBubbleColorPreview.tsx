import './ChatBubbleColorPreview.css';
import type { CardChatSettings } from '#features/cards/core';
import { chatBubbleStyle } from './chatBubbleStyle';

interface ChatBubbleColorPreviewProps {
  readonly settings: Pick<CardChatSettings, 'senderBubbleColorValue' | 'receiverBubbleColorValue'>;
  readonly receiverText: string;
  readonly senderText: string;
}

/** What two messages look like. */
export function ChatBubbleColorPreview({ settings, receiverText, senderText }: ChatBubbleColorPreviewProps) {
  return (
    <div class="chat-bubble-preview" style={chatBubbleStyle(settings)}>
      <p data-author="receiver">{receiverText}</p>
      <p data-author="sender">{senderText}</p>
    </div>
  );
}
