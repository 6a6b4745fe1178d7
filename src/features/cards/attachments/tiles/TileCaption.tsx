import './TileCaption.css';

interface TileCaptionProps {
  readonly name: string;
  readonly detail?: string | null;
}

/** What stands beside the picture of a file or place. */
export function TileCaption({ name, detail }: TileCaptionProps) {
  return (
    <span class="tile-caption">
      <span class="tile-caption-name" dir="auto">
        {name}
      </span>
      {detail && <bdi class="tile-caption-detail">{detail}</bdi>}
    </span>
  );
}
