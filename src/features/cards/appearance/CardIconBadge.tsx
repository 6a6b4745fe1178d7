import './CardIconBadge.css';
import idea from 'icon:ic:outline-lightbulb';
import media from 'icon:ic:round-attachment';
import chat from 'icon:ic:round-chat-bubble-outline';
import todo from 'icon:ic:round-check-circle-outline';
import { type CardMessageType, type CardThread, normalizeCardColorIndex } from '#features/cards/core';
import { CardIcon } from '#ui_kit/icons';
import { cardPaletteColor } from './cardTints';

interface CardIconBadgeProps {
  readonly card: Pick<CardThread, 'colorValue' | 'chatSettings' | 'previewType'>;
  /** In pixels. */
  readonly size?: number;
}

const usualIcons = { idea, media, todo } satisfies Record<CardMessageType, unknown>;

/** The icon of a card on its colour. Without an icon of its own, it shows what the card's newest item is. */
export function CardIconBadge({ card, size = 46 }: CardIconBadgeProps) {
  const usual = card.previewType ? usualIcons[card.previewType] : chat;
  return (
    <span
      class="card-icon-badge"
      data-colored={normalizeCardColorIndex(card.colorValue) > 0}
      style={{ '--badge-color': cardPaletteColor(card.colorValue), '--badge-size': size }}
    >
      <CardIcon iconKey={card.chatSettings.leadingIconKey} usual={usual} size={size / 2} />
    </span>
  );
}
