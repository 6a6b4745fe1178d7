import type { Clock, Preferences } from '#platform';
import { CardChatSettings } from './CardChatSettings';
import { CardReminder } from './CardReminder';
import type { CardTextDefaults } from './CardTextDefaults';
import type { CardThread } from './CardThread';
import { newStickyDefaults } from './newStickyDefaults';

/** An untitled card with the user's defaults. */
export function newCardThread(preferences: Preferences, texts: CardTextDefaults, clock: Clock): CardThread {
  const micros = clock.nowMicros();
  const now = clock.now();
  return {
    id: String(micros),
    title: '',
    colorValue: newStickyDefaults.colorIndex(preferences, now),
    isPinned: false,
    sortIndex: micros,
    kind: 'normal',
    templateId: null,
    isArchived: false,
    deletedAt: null,
    ...CardReminder.none,
    preview: null,
    previewType: null,
    chatSettings: CardChatSettings.fromJson(null, texts),
    stickySettings: { iconKey: 'auto' },
    hideFromStickyView: false,
    hideFromChatView: false,
    createdAt: now,
    updatedAt: now,
  };
}
