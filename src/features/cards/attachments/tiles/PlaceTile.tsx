import './FileTile.css';
import pin from 'icon:ic:outline-place';
import type { CardLocationAttachment } from '#features/cards/core';
import { Icon, Pressable } from '#ui_kit';
import { placeTexts } from '../places/placeTexts';
import { TileCaption } from './TileCaption';

interface PlaceTileProps {
  readonly place: CardLocationAttachment;
  /** Where it looks different from a place in a message. */
  readonly class?: string;
  readonly onOpen: (origin: HTMLElement) => void;
}

export function PlaceTile({ place, class: look = 'file-tile', onOpen }: PlaceTileProps) {
  const { title, where } = placeTexts(place);
  return (
    <Pressable class={look} onPress={onOpen}>
      <Icon icon={pin} size={32} />
      <TileCaption name={title} detail={where} />
    </Pressable>
  );
}
