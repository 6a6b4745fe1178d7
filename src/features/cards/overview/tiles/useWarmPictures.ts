import { useComputed, useSignalEffect } from '@preact/signals';
import { warmStickyIllustration } from '#features/cards/appearance';
import type { CardsOverviewState } from '../state/CardsOverviewState';

const firstNotes = 24;
const quietMillis = 1500;

/** Gets the large pictures of the first notes ready once the page has come to rest. */
export function useWarmPictures(state: CardsOverviewState): void {
  const pictures = useComputed(() => {
    const notes = state.isChatsMode.value ? [] : state.arrangedThreads.value.slice(0, firstNotes);
    const ids = notes.map(({ chatSettings }) => {
      return chatSettings.stickyBackgroundImagePath ? null : chatSettings.stickyBackgroundIllustrationKey;
    });
    return [...new Set(ids)].sort().join(); // As a text, so that only other pictures count as a change.
  });
  useSignalEffect(() => {
    const ids = pictures.value.split(',');
    const timer = setTimeout(() => ids.forEach(warmStickyIllustration), quietMillis);
    return () => clearTimeout(timer);
  });
}
