import { firstFrameStorage } from '#platform';

const key = 'early_text';
const cardKey = 'early_text_card';
let text = '';
let cardId = '';

/**
 * What the user typed for a new card before it had a field. Nobody else knows of it, so it waits here until the store has
 * it, also for the next start.
 */
export const earlyText = {
  get waiting(): string {
    return text.trim() && text;
  },

  /** The card that it is for, once there is one. The app may end when that has the text and nobody knows it yet. */
  get cardId(): string {
    return cardId;
  },

  keep(typed: string): void {
    text = typed;
    firstFrameStorage.set(key, typed);
    firstFrameStorage.set(cardKey, cardId);
  },

  goTo(id: string): void {
    cardId = id;
    if (this.waiting) this.keep(text);
  },

  /** After a start: what the last run of the app left behind. */
  recall(): void {
    text = firstFrameStorage.get(key) ?? '';
    cardId = firstFrameStorage.get(cardKey) ?? '';
  },

  /** Gives it to whoever stores it. After an error it goes on waiting. */
  async pass(store: (text: string) => Promise<unknown>): Promise<void> {
    const passed = this.waiting;
    if (!passed) return;
    text = '';
    try {
      await store(passed);
    } catch (error) {
      this.keep([passed, text].filter(Boolean).join('\n'));
      throw error;
    }
    if (!text) firstFrameStorage.remove(key);
  },
};
