import none from 'icon:ic:outline-block';
import type { ShownTexts } from '#l10n';
import { allTexts } from '#l10n/later';
import { Icon } from '#ui_kit';
import { BackgroundTile } from './BackgroundTile';
import { BackgroundTileStrip } from './BackgroundTileStrip';
import { stickyIllustrationTintColor } from './cardTints';
import { StickyIllustrationLayer } from './StickyIllustrationLayer';
import { stickyIllustrationIds } from './stickyIllustrations';

/** What a picture shows, for those who do not see it. */
const names: Readonly<Record<string, Extract<keyof ShownTexts, `picture${string}`>>> = {
  food: 'pictureRamen',
  books: 'pictureBooks',
  cafe: 'pictureCoffee',
  travel: 'pictureTravel',
  music: 'pictureMusic',
  plants: 'picturePlants',
  wallet: 'pictureWallet',
  home: 'pictureHouse',
  corv_planner: 'pictureCrowPlanning',
  corv_paint: 'pictureCrowPainting',
  corv_errands: 'pictureCrowShopping',
  corv_reading: 'pictureCrowReading',
};

interface IllustrationStripProps {
  /** Null is "no picture"; undefined marks none of the tiles. */
  readonly selectedId: string | null | undefined;
  readonly onSelect: (id: string | null) => void;
}

/** The built-in pictures, after a tile that stands for none. */
export function IllustrationStrip({ selectedId, onSelect }: IllustrationStripProps) {
  const t = allTexts.value;
  return (
    <BackgroundTileStrip label={t.chatBackgroundIllustration}>
      {[null, ...stickyIllustrationIds].map((id) => (
        <BackgroundTile
          key={id}
          label={t[names[id ?? ''] ?? 'none']}
          isSelected={id === selectedId}
          ground={stickyIllustrationTintColor(id)}
          onPress={() => onSelect(id)}
        >
          {id === null ? <Icon icon={none} size={20} /> : <StickyIllustrationLayer id={id} variant="card" />}
        </BackgroundTile>
      ))}
    </BackgroundTileStrip>
  );
}
