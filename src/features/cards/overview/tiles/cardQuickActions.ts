import trash from 'icon:ic:baseline-delete-outline';
import unpin from 'icon:ic:baseline-push-pin';
import archive from 'icon:ic:outline-archive';
import pin from 'icon:ic:outline-push-pin';
import type { CardThread } from '#features/cards/core';
import { texts } from '#l10n';
import type { SwipeAction } from '#ui_kit/lists';
import type { CardsOverviewState } from '../state/CardsOverviewState';

/** What a swipe and the context menu offer for one card. */
export function cardQuickActions({ actions, closeSwipeActions }: CardsOverviewState, thread: CardThread) {
  const t = texts.value;
  const closing = (action: () => Promise<boolean>) => () => {
    closeSwipeActions();
    void action();
  };
  const { isPinned } = thread;
  return {
    pin: {
      label: isPinned ? t.cardUnpin : t.cardPin,
      icon: isPinned ? unpin : pin,
      onPress: closing(() => actions.togglePinned([thread])),
    },
    archive: { label: t.cardArchive, icon: archive, onPress: closing(() => actions.archive(thread)) },
    trash: {
      label: t.commonDelete,
      icon: trash,
      isDestructive: true,
      onPress: async () => {
        if (await actions.trashOne(thread)) closeSwipeActions();
      },
    },
  } satisfies Record<string, SwipeAction>;
}
