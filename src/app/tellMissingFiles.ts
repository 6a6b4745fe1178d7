import { signal as createSignal } from '@preact/signals';
import type { LaunchActionBridge } from '#app/launch';
import { loadOverviewView } from '#features/cards/core';
import { cardName } from '#features/cards/overview';
import { allTexts } from '#l10n/later';
import { showUnaskedMessage } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';
import { untilTellable } from './untilTellable';

/** Once, after the app ended while files came into cards: whoever believes that they are here deletes them elsewhere. */
export async function tellMissingFiles(
  services: ServiceLocator,
  launches: LaunchActionBridge,
  signal: AbortSignal,
): Promise<void> {
  const { cards, preferences } = services;
  const missing = await cards.listNeverArrived();
  for (const cardId of new Set(missing.map(({ threadId }) => threadId))) {
    if (!(await untilTellable(createSignal(true), services, signal))) return; // The next start tells it.
    const items = missing.filter(({ threadId }) => threadId === cardId);
    const card = await cards.loadThread(cardId);
    await cards.endArriving(items.map(({ id }) => id));
    if (!card || card.deletedAt) continue; // Whoever deleted it misses nothing.
    const t = allTexts.value;
    const arePhotos = items.every(({ contentType }) => contentType === 'image');
    const text = arePhotos ? t.photosNotAdded : t.attachmentsNotAdded;
    const { isChatsMode } = loadOverviewView(preferences);
    const name = isChatsMode ? card.title.trim() || t.untitledChat : cardName(card, await cards.loadMessages(cardId));
    const type = isChatsMode ? 'open_chat' : 'open_thread';
    const action = { label: t.viewAction, onPress: () => launches.dispatch({ type, text: cardId }) };
    showUnaskedMessage(text(items.length, name), action);
  }
}
