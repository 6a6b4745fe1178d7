import './ArchiveBoard.css';
import more from 'icon:ic:round-more-horiz';
import type { CardThread } from '#features/cards/core';
import { formatTimestamp, texts } from '#l10n';
import { hapticImpactIfEnabled, IconButton } from '#ui_kit';
import type { BoardMeasures } from '../board/boardMeasures';
import { layoutTiles } from '../board/layoutTiles';
import { TileBoard } from '../board/TileBoard';
import { cardName } from '../state/cardName';
import { StickyTile } from '../tiles/StickyTile';
import type { CardsArchiveModel } from './CardsArchiveModel';
import { showArchivedCardActions } from './showArchivedCardActions';

interface ArchiveBoardProps {
  readonly model: CardsArchiveModel;
  readonly measures: BoardMeasures;
  readonly label: string;
  readonly threads: readonly CardThread[];
}

/** Archived notes look as they did among the others, so their known heights hold. */
export function ArchiveBoard({ model, measures, label, threads }: ArchiveBoardProps) {
  const { sizes, services } = model.overview;
  sizes.revision.value;
  const ids = threads.map((thread) => thread.id);
  const heightOf = (id: string) => sizes.heightOf('masonry', id);
  const nameOf = (thread: CardThread) => cardName(thread, model.list.itemsOf(thread.id));
  const showActions = (id: string) => {
    const thread = threads.find((one) => one.id === id);
    if (thread) void showArchivedCardActions(model.overview, thread, nameOf(thread));
  };
  return (
    <TileBoard
      view="masonry"
      measures={measures}
      sizes={sizes}
      layout={layoutTiles(ids, measures, heightOf, () => undefined)}
      label={label}
      threads={threads}
      gestures={{ onHoldStart: hapticImpactIfEnabled, onHold: showActions, onMenu: showActions }}
      renderTile={(thread) => (
        <>
          <StickyTile
            thread={thread}
            items={model.list.itemsOf(thread.id)}
            counts={model.list.countsOf(thread.id)}
            layout="masonry"
            lineLength={measures.lineLength}
            time={formatTimestamp(thread.updatedAt).slice(0, -3)}
            files={services.files}
            search={model.search}
            onPress={() => void model.openCard(thread)}
          />
          <IconButton
            class="archive-board-more"
            icon={more}
            iconSize={18}
            label={`${texts.value.more}: ${nameOf(thread)}`}
            onPress={() => showActions(thread.id)}
          />
        </>
      )}
    />
  );
}
