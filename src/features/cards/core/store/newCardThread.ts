import type { Clock, Preferences } from '#platform';
import type { CardsDatabase } from '../database/CardsDatabase';
import { newStickyDefaults } from '../preferences/newStickyDefaults';
import { CardChatSettings } from '../records/CardChatSettings';
import { CardReminder } from '../records/CardReminder';
import type { CardThread } from '../records/CardThread';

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
