import { useComputed } from '@preact/signals';
import type { CardThread } from '#features/cards/core';
import { formatCardListTime } from '#l10n';
import type { CardsOverviewState } from './CardsOverviewState';
import type { StickyOverviewLayout } from './overviewPreferences';
import { StickyTile } from './StickyTile';

interface CardsStickyTileProps {
  readonly state: CardsOverviewState;
  readonly thread: CardThread;
  readonly layout: StickyOverviewLayout;
}

/** A note on the home screen. */
export function CardsStickyTile({ state, thread, layout }: CardsStickyTileProps) {
  const isSelected = useComputed(() => {
    return state.isSelecting.value ? state.selectedIds.value.has(thread.id) : undefined;
  }).value;
  const { clock, files } = state.services;
  return (
    <StickyTile
      thread={thread}
      items={state.itemsOf(thread.id)}
      layout={layout}
      time={formatCardListTime(thread.updatedAt, clock.now())}
      files={files}
      isSelected={isSelected}
      hasItemCount
      onPress={() => void state.tapCard(thread)}
    />
  );
}
