import { type CardThread, loadOverviewView } from '#features/cards/core';
import { earlyEntries } from '#features/cards/sticky';
import { earlyText } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';

/** Stores what was typed for a new card as the card's own field would have: as entries, or as a message not sent yet. */
export function addEarlyText(services: ServiceLocator, thread: CardThread, view: 'note' | 'chat'): Promise<void> {
  const { cards } = services;
  return earlyText.pass((text) => {
    if (view === 'chat') return cards.changeThread(thread.id, { chatSettings: { draftInput: text } });
    return cards.editMessages(thread.id, { added: earlyEntries(text, thread, services) });
  });
}

/** The app ended before the card was there. */
export async function addCardOfEarlyText(services: ServiceLocator): Promise<void> {
  const thread = await services.cards.createThread({});
  await addEarlyText(services, thread, loadOverviewView(services.preferences).isChatsMode ? 'chat' : 'note');
}
