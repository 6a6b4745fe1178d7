import './CardsStickyTile.css';
import selected from 'icon:ic:baseline-check-circle';
import unselected from 'icon:ic:baseline-radio-button-unchecked';
import edit from 'icon:ic:round-edit-note';
import count from 'icon:ic:round-notes';
import { useComputed } from '@preact/signals';
import { cardGroundStyle, StickyBackgroundLayer } from '#features/cards/appearance';
import type { CardMessage, CardThread } from '#features/cards/core';
import { formatCardListTime, texts } from '#l10n';
import { Icon, Pressable } from '#ui_kit';
import { CardPreviewItemList } from './CardPreviewItemList';
import type { CardsOverviewState } from './CardsOverviewState';
import type { StickyOverviewLayout } from './overviewPreferences';
import { previewItems } from './previewItems';

interface CardsStickyTileProps {
  readonly state: CardsOverviewState;
  readonly thread: CardThread;
  readonly layout: StickyOverviewLayout;
}

const previewLimits = {
  masonry: { items: 6, lines: 10, linesPerItem: 3 },
  card: { items: 3, lines: 3, linesPerItem: 2 },
};

/** A note in small: how it looks, how it is called, what it holds. */
export function CardsStickyTile({ state, thread, layout }: CardsStickyTileProps) {
  const isSelected = useComputed(() => state.selectedIds.value.has(thread.id)).value;
  const items = state.itemsOf(thread.id);
  const { clock, files } = state.services;

  return (
    <Pressable
      class="sticky-tile"
      feedback="none"
      data-view={layout}
      data-selected={isSelected}
      aria-pressed={state.isSelecting.value ? isSelected : undefined}
      style={cardGroundStyle(thread)}
      onPress={() => void state.openCard(thread)}
    >
      <StickyBackgroundLayer settings={thread.chatSettings} variant="card" files={files} />
      <span class="sticky-tile-body">
        {thread.title && (
          <span dir="auto" class="sticky-tile-title">
            {thread.title}
          </span>
        )}
        <Content items={previewItems(items)} layout={layout} />
        <span class="sticky-tile-foot">
          <span>{formatCardListTime(thread.updatedAt, clock.now())}</span>
          {items.length > 0 && (
            <span class="sticky-tile-count">
              <Icon icon={count} size={13} />
              {items.length}
            </span>
          )}
        </span>
      </span>
      {state.isSelecting.value && (
        <span class="sticky-tile-mark">
          <Icon icon={isSelected ? selected : unselected} size={layout === 'list' ? 14 : 18} />
        </span>
      )}
    </Pressable>
  );
}

function Content({ items, layout }: { readonly items: readonly CardMessage[]; readonly layout: StickyOverviewLayout }) {
  const t = texts.value;
  const [first] = items;
  if (layout === 'list') {
    return (
      <span dir="auto" class="sticky-tile-line" data-completed={first?.isCompleted}>
        {first?.content.trim() ?? t.tapToOpenAndAddContent}
      </span>
    );
  }
  if (!first) {
    return (
      <span class="sticky-tile-empty">
        <Icon icon={edit} size={18} />
        {t.tapToOpenAndAddContent}
      </span>
    );
  }
  return (
    <CardPreviewItemList items={items} limits={previewLimits[layout]} lineLength={layout === 'masonry' ? 17 : 42} />
  );
}
