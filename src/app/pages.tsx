import { useState } from 'preact/hooks';
import { openChat, ThreadChatPageState } from '#features/cards/chat';
import type { CardThread } from '#features/cards/core';
import { type CardSearchMatch, findCardElement } from '#features/cards/overview';
import { StickyNotePage, StickyNoteState } from '#features/cards/sticky';
import type { OpenPage } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';

// What lies beyond the first screen. It is fetched after that screen is shown.
export { WelcomePages } from '#app/welcome';
export { SettingsPage } from '#features/settings';

/** Opens a card's own page, at the items that were searched for; resolves when it is left. */
export async function openCardPage(
  services: ServiceLocator,
  thread: CardThread,
  view: 'note' | 'chat',
  match: CardSearchMatch | null,
): Promise<void> {
  if (view === 'chat') {
    const focus = { id: match?.itemIds[0] ?? null, block: 'center' } as const;
    return openChat(new ThreadChatPageState(thread, services, focus));
  }
  const note = new StickyNoteState(thread, services, match);
  const findCard = () => findCardElement(thread.id);
  await services.navigator.push((page) => <StickyNotePage state={note} page={page} />, 'page', findCard);
}

interface ReadOnlyNoteProps {
  readonly services: ServiceLocator;
  readonly thread: CardThread;
  readonly page: OpenPage;
}

/** A note in the trash. */
export function ReadOnlyNote({ services, thread, page }: ReadOnlyNoteProps) {
  const [note] = useState(() => new StickyNoteState(thread, services, null, true));
  return <StickyNotePage state={note} page={page} />;
}
