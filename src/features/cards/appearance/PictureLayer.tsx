import './PictureLayer.css';
import type { CSSProperties } from 'preact';

interface PictureLayerProps {
  readonly src: string;
  /** Instead of it where the screen is about as wide as high. */
  readonly wideSrc?: string | undefined;
  readonly style: CSSProperties;
  /** Of a user's own picture, as stored with the card. */
  readonly path?: string | null;
  /** Takes the place of what was there without a gap. Only a small one: the screen waits for it. */
  readonly isSmall?: boolean;
}

/** A picture that fills the positioned box around it and lets touches through. One that cannot be read shows nothing. */
export function PictureLayer({ src, wideSrc, style, path, isSmall }: PictureLayerProps) {
  return (
    <picture class="picture-layer-sources">
      {wideSrc && <source media="(min-aspect-ratio: 9/10)" srcset={wideSrc} />}
      <img
        class="picture-layer"
        src={src}
        data-picture={path}
        alt=""
        decoding={isSmall ? 'sync' : 'async'}
        draggable={false}
        style={style}
        onLoad={(event) => {
          event.currentTarget.hidden = false;
        }}
        onError={(event) => {
          event.currentTarget.hidden = true;
        }}
      />
    </picture>
  );
}
