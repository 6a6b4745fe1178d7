import { signal as createSignal } from '@preact/signals';
import type { LaunchActionBridge } from '#app/launch';
import { awaitSameFiles } from '#features/cards/attachments';
import { loadOverviewView } from '#features/cards/core';
import { cardName } from '#features/cards/overview';
import { allTexts } from '#l10n/later';
import { isMessageShown, showUnaskedMessage } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';
import { untilTellable } from './untilTellable';

/** Whoever has gone on to something else by then has hardly read it. */
const readingMillis = 3000;

/** After the app ended while files came into cards: whoever believes that they are here deletes them elsewhere. */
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
    const forget = () => cards.endArriving(items.map(({ id }) => id));
    const card = await cards.loadThread(cardId);
    if (!card || card.deletedAt) {
      await forget(); // Whoever deleted it misses nothing.
      continue;
    }
    awaitSameFiles(cardId);
    const t = allTexts.value;
    const arePhotos = items.every(({ contentType }) => contentType === 'image');
    const text = arePhotos ? t.photosNotAdded : t.attachmentsNotAdded;
    const { isChatsMode } = loadOverviewView(preferences);
    const name = cardName(card, await cards.loadMessages(cardId), isChatsMode);
    const type = isChatsMode ? 'open_chat' : 'open_thread';
    const onPress = () => {
      launches.dispatch({ type, text: cardId });
      void forget().catch(() => {}); // Then the next start tells it again.
    };
    showUnaskedMessage(text(items.length, name), { label: t.viewAction, onPress });
    await new Promise((resolve) => setTimeout(resolve, readingMillis));
    if (isMessageShown()) await forget();
  }
}
