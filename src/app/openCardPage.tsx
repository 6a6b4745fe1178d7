import type { CardThread } from '#features/cards/core';
import type { CardSearchMatch } from '#features/cards/overview';
import { StickyNotePage, StickyNoteState } from '#features/cards/sticky';
import type { ServiceLocator } from './ServiceLocator';

/** Opens a card's own page, at the items that were searched for; resolves when it is left. */
export async function openCardPage(
  services: ServiceLocator,
  thread: CardThread,
  _view: 'note' | 'chat',
  match: CardSearchMatch | null,
): Promise<void> {
  const note = new StickyNoteState(thread, services, match);
  await services.navigator.push((page) => <StickyNotePage state={note} page={page} />);
}
