import type { Clock, Preferences } from '#platform';
import { CardChatSettings } from './CardChatSettings';
import { CardReminder } from './CardReminder';
import type { CardsDatabase } from './CardsDatabase';
import type { CardThread } from './CardThread';
import { newStickyDefaults } from './newStickyDefaults';

/** An untitled card with the user's defaults. It stands above all others, also when the clock was set back. */
export function newCardThread(preferences: Preferences, database: CardsDatabase, clock: Clock): CardThread {
  const micros = clock.nowMicros();
  const now = clock.now();
  return {
    id: String(micros),
    title: '',
    colorValue: newStickyDefaults.colorIndex(preferences, now),
    isPinned: false,
    sortIndex: Math.max(micros, database.highestSortIndex() + 1),
    kind: 'normal',
    templateId: null,
    isArchived: false,
    deletedAt: null,
    ...CardReminder.none,
    preview: null,
    previewType: null,
    chatSettings: CardChatSettings.fromJson(null, database.texts),
    stickySettings: { iconKey: 'auto' },
    hideFromStickyView: false,
    hideFromChatView: false,
    createdAt: now,
    updatedAt: now,
  };
}
