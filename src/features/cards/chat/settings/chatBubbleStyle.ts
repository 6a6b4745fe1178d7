import type { CardChatSettings } from '#features/cards/core';
import { cardContrastColor, cssColor } from '#ui_kit/theme';

const usual = {
  sender: {
    ground: 'light-dark(#95ec69, color-mix(in srgb, var(--color-primary) 42%, var(--color-surface-raised)))',
    text: 'light-dark(#111111, #ffffff)', // In some palettes the usual text is too faint on it.
  },
  receiver: { ground: 'light-dark(#ffffff, var(--color-surface-raised))', text: 'var(--color-on-surface)' },
};

/** The colours of both sides' bubbles, for the `style` of whatever holds them. */
export function chatBubbleStyle(
  settings: Pick<CardChatSettings, 'senderBubbleColorValue' | 'receiverBubbleColorValue'>,
): Readonly<Record<string, string>> {
  const sender = bubbleColors(settings.senderBubbleColorValue) ?? usual.sender;
  const receiver = bubbleColors(settings.receiverBubbleColorValue) ?? usual.receiver;
  return {
    '--chat-sender': sender.ground,
    '--chat-on-sender': sender.text,
    '--chat-receiver': receiver.ground,
    '--chat-on-receiver': receiver.text,
  };
}

function bubbleColors(color: number | null) {
  return color === null ? null : { ground: cssColor(color), text: cardContrastColor(cssColor(color)) };
}
