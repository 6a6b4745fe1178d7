import './ReferenceChip.css';
import close from 'icon:ic:round-close';
import type { ComponentChild } from 'preact';
import { Pressable } from '../touch/Pressable';
import { IconButton } from './IconButton';

interface ReferenceChipProps {
  readonly author?: string;
  readonly text: string;
  /** Stands before the text. */
  readonly picture?: ComponentChild;
  /** The quoted thing is gone. */
  readonly isMissing?: boolean;
  readonly onOpen?: () => void;
  /** The name of the closing button goes with what it does. */
  readonly closeButton?: { readonly label: string; readonly onPress: () => void };
}

/** What a message quotes. */
export function ReferenceChip({ author, text, picture, isMissing = false, onOpen, closeButton }: ReferenceChipProps) {
  return (
    <div class="reference-chip" data-missing={isMissing}>
      <Pressable class="reference-chip-open" disabled={!onOpen} onPress={onOpen}>
        {picture}
        <span class="reference-chip-text">
          {author && `${author}: `}
          <bdi>{text}</bdi>
        </span>
      </Pressable>
      {closeButton && <IconButton icon={close} iconSize={17} label={closeButton.label} onPress={closeButton.onPress} />}
    </div>
  );
}
