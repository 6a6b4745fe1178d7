import './CardBoard.css';
import './ArchiveBoard.css';
import more from 'icon:ic:round-more-horiz';
import type { CardThread } from '#features/cards/core';
import { formatTimestamp, texts } from '#l10n';
import { hapticImpactIfEnabled, IconButton } from '#ui_kit';
import { useListGestures } from '#ui_kit/lists';
import { boardMeasuresOf } from './boardMeasures';
import type { CardsArchiveModel } from './CardsArchiveModel';
import { layoutTiles } from './layoutTiles';
import { StickyTile } from './StickyTile';
import { showArchivedCardActions } from './showArchivedCardActions';
import { tileTransform } from './tileTransform';
import { useTileMeasuring } from './useTileMeasuring';
import { useVisibleRange } from './useVisibleRange';

interface ArchiveBoardProps {
  readonly model: CardsArchiveModel;
  readonly label: string;
  readonly threads: readonly CardThread[];
}

/** Archived notes in two columns. They look as they did among the others, so their known heights hold. */
export function ArchiveBoard({ model, label, threads }: ArchiveBoardProps) {
  const { sizes, services } = model.overview;
  const showActions = (id: string) => {
    const thread = threads.find((one) => one.id === id);
    if (thread) void showArchivedCardActions(model.overview, thread);
  };
  const gestures = { onHoldStart: hapticImpactIfEnabled, onHold: showActions, onMenu: showActions };
  const board = useListGestures<HTMLUListElement>(gestures);
  const range = useVisibleRange(board).value;
  useTileMeasuring(board, 'masonry', sizes);
  sizes.revision.value;
  const ids = threads.map((thread) => thread.id);
  const measures = boardMeasuresOf('masonry');
  const { places, height } = layoutTiles(
    ids,
    measures,
    (id) => sizes.heightOf('masonry', id),
    () => undefined,
  );
  return (
    <ul
      ref={board}
      class="card-board"
      aria-label={label}
      data-columns={measures.columns}
      style={{ blockSize: `${height}px`, '--board-gap': `${measures.gap}px` }}
    >
      {threads.map((thread) => {
        const place = places.get(thread.id);
        if (!place || place.top > range.to || place.top + place.height < range.from) return null;
        return (
          <li key={thread.id} class="card-cell" data-row={thread.id} style={{ transform: tileTransform(place) }}>
            <StickyTile
              thread={thread}
              items={model.list.itemsOf(thread.id)}
              layout="masonry"
              time={formatTimestamp(thread.updatedAt).slice(0, -3)}
              files={services.files}
              onPress={() => void model.openCard(thread)}
            />
            <IconButton
              class="archive-board-more"
              icon={more}
              iconSize={18}
              label={texts.value.more}
              onPress={() => showActions(thread.id)}
            />
          </li>
        );
      })}
    </ul>
  );
}
