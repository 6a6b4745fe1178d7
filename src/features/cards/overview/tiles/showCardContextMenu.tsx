import note from 'icon:ic:outline-sticky-note-2';
import chat from 'icon:ic:round-chat-bubble-outline';
import type { CardThread, OverviewView } from '#features/cards/core';
import { texts } from '#l10n';
import { type MenuEntry, showAnchoredPopupMenu } from '#ui_kit';
import { MoveButtons, type Point } from '#ui_kit/lists';
import type { CardsOverviewState } from '../state/CardsOverviewState';
import { cardName } from '../state/cardName';
import { findCardElement } from '../state/findCardElement';
import { cardQuickActions } from './cardQuickActions';

/** The menu of the second mouse button. */
export async function showCardContextMenu(
  state: CardsOverviewState,
  thread: CardThread,
  view: OverviewView,
  at: Point,
): Promise<void> {
  state.closeSwipeActions();
  const t = texts.value;
  const { pin, archive, trash } = cardQuickActions(state, thread);
  const entries: MenuEntry<() => unknown>[] = [];
  if (view !== 'chats')
    entries.push({ value: () => state.openCard(thread, 'note'), icon: note, label: t.searchOpenNote });
  if (view === 'chats' || view === 'masonry') {
    entries.push({ value: () => state.openCard(thread, 'chat'), icon: chat, label: t.searchOpenChat });
  }
  entries.push(
    { ...pin, value: pin.onPress, hasDividerBefore: true },
    { ...archive, value: archive.onPress },
    { ...trash, value: trash.onPress, hasDividerBefore: true },
  );
  const tile = findCardElement(thread.id);
  const arrows = tile && <MoveButtons row={tile} name={cardName(thread, state.itemsOf(thread.id), view === 'chats')} />;
  const chosen = await showAnchoredPopupMenu(state.services.navigator, at, entries, undefined, arrows);
  chosen?.();
}
