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

/** The app ended before it knew that the text is in a card. */
export async function addCardOfEarlyText(services: ServiceLocator): Promise<void> {
  if (await hasEarlyText(services)) return earlyText.pass(async () => {});
  const thread = await services.cards.createThread({});
  earlyText.goTo(thread.id);
  await addEarlyText(services, thread, loadOverviewView(services.preferences).isChatsMode ? 'chat' : 'note');
}

async function hasEarlyText({ cards }: ServiceLocator): Promise<boolean> {
  const card = earlyText.cardId && (await cards.loadThread(earlyText.cardId));
  if (!card) return false;
  const items = await cards.loadMessages(card.id);
  const texts = [card.title, card.chatSettings.draftInput, ...items.map(({ content }) => content)].join('\n');
  return earlyText.waiting.split('\n').every((line) => texts.includes(line.trim()));
}
