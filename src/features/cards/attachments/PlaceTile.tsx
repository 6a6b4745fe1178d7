import './FileTile.css';
import pin from 'icon:ic:outline-place';
import type { CardLocationAttachment } from '#features/cards/core';
import { Icon, Pressable } from '#ui_kit';
import { placeTexts } from './placeTexts';

interface PlaceTileProps {
  readonly place: CardLocationAttachment;
  readonly onOpen: (origin: HTMLElement) => void;
}

export function PlaceTile({ place, onOpen }: PlaceTileProps) {
  const { title, where } = placeTexts(place);
  return (
    <Pressable class="file-tile" onPress={onOpen}>
      <Icon icon={pin} size={32} />
      <span class="file-tile-text">
        <span class="file-tile-name" dir="auto">
          {title}
        </span>
        {where && <bdi class="file-tile-size">{where}</bdi>}
      </span>
    </Pressable>
  );
}
