import './BackgroundTile.css';
import check from 'icon:f7:checkmark';
import type { ComponentChildren } from 'preact';
import { Icon, Pressable } from '#ui_kit';

interface BackgroundTileProps {
  readonly label: string;
  readonly isSelected: boolean;
  readonly ground?: string | null;
  readonly onPress: () => void;
  readonly children: ComponentChildren;
}

/** One of the pictures that can lie behind a card; it stands in a `BackgroundTileStrip`. */
export function BackgroundTile({ label, isSelected, ground, onPress, children }: BackgroundTileProps) {
  return (
    <Pressable
      class="background-tile"
      aria-label={label}
      role="radio"
      aria-checked={isSelected}
      style={ground ? { background: ground } : undefined}
      onPress={onPress}
    >
      {children}
      {isSelected && (
        <span class="background-tile-check">
          <Icon icon={check} size={11} />
        </span>
      )}
    </Pressable>
  );
}
