import { useComputed } from '@preact/signals';
import type { CardThread, StickyOverviewLayout } from '#features/cards/core';
import type { CardsOverviewState } from '../state/CardsOverviewState';
import { cardQuickActions } from './cardQuickActions';
import { cardTimeLabel } from './cardTimeLabel';
import { StickySwipeOverlay } from './StickySwipeOverlay';
import { StickyTile } from './StickyTile';

interface CardsStickyTileProps {
  readonly state: CardsOverviewState;
  readonly thread: CardThread;
  readonly layout: StickyOverviewLayout;
  readonly lineLength: number;
}

/** A note on the home screen. */
export function CardsStickyTile({ state, thread, layout, lineLength }: CardsStickyTileProps) {
  const isSelected = useComputed(() => state.selection.markOf(thread.id));
  const isSwiped = useComputed(() => state.swipedId.value === thread.id).value;
  return (
    <>
      <StickyTile
        thread={thread}
        items={state.itemsOf(thread.id)}
        counts={state.list.countsOf(thread.id)}
        layout={layout}
        lineLength={lineLength}
        time={cardTimeLabel(thread, state.today.value)}
        files={state.services.files}
        isSelected={isSelected}
        hasItemCount
        search={state.search}
        onPress={() => void state.tapCard(thread)}
      />
      {isSwiped && <SwipeActions state={state} thread={thread} isLow={layout !== 'masonry'} />}
    </>
  );
}

interface SwipeActionsProps {
  readonly state: CardsOverviewState;
  readonly thread: CardThread;
  readonly isLow: boolean;
}

function SwipeActions({ state, thread, isLow }: SwipeActionsProps) {
  const { pin, archive, trash } = cardQuickActions(state, thread);
  return <StickySwipeOverlay actions={[pin, archive, trash]} isLow={isLow} onClose={state.closeSwipeActions} />;
}
