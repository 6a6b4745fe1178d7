import type { Preferences } from '#platform';
import type { CardThread } from '../records/CardThread';
import type { CardsOverviewOrderKind } from '../records/enums';

const layoutKey = 'cards_overview_sticky_layout';
const viewKey = 'cards_overview_view';

export type StickyOverviewLayout = 'masonry' | 'card' | 'list';

/** The ways in which the cards are shown. */
export type OverviewView = 'chats' | StickyOverviewLayout;

/** The wide cards and the compact list share one order. */
export const orderKindOfView: Readonly<Record<OverviewView, CardsOverviewOrderKind>> = {
  masonry: 'sticky',
  card: 'stickyLinear',
  list: 'stickyLinear',
  chats: 'chats',
};

/** A card that the user hid from both lists is still a note, so that it can be found. */
export function isShownAmong(
  kind: 'notes' | 'chats',
  card: Pick<CardThread, 'hideFromStickyView' | 'hideFromChatView'>,
): boolean {
  return kind === 'chats' ? !card.hideFromChatView : !card.hideFromStickyView || card.hideFromChatView;
}

/** What was shown last: chats or notes, and how the notes are laid out. */
export function loadOverviewView(preferences: Preferences) {
  const stored = preferences.getText(layoutKey);
  const layout: StickyOverviewLayout = stored === 'card' || stored === 'list' ? stored : 'masonry';
  return { isChatsMode: preferences.getText(viewKey) === 'chats', layout };
}

export function saveOverviewMode(preferences: Preferences, isChatsMode: boolean): void {
  preferences.setText(viewKey, isChatsMode ? 'chats' : 'sticky');
}

export function saveStickyOverviewLayout(preferences: Preferences, layout: StickyOverviewLayout): void {
  preferences.setText(layoutKey, layout);
}
