import type { OverviewView } from '#features/cards/core';
import { hapticImpactIfEnabled, prepareOnce } from '#ui_kit';
import { type ListGestures, type Point, swipeRowGestures } from '#ui_kit/lists';
import type { CardsOverviewState } from '../state/CardsOverviewState';

const swipeDistance = 40;
const swipeSpeed = 200; // Pixels a second.

/** The part of a board's gestures that leads to the actions of one card. */
export function cardActionGestures(state: CardsOverviewState, view: OverviewView): ListGestures {
  const { swipedId } = state;
  const onMenu = async (id: string, at: Point) => {
    const menu = await prepareOnce(() => import('./showCardContextMenu'));
    const thread = state.list.threadOf(id);
    if (thread) await menu?.showCardContextMenu(state, thread, view, at);
  };
  if (state.selection.isOn.value) return { onMenu };
  if (view === 'chats') {
    const row = {
      isOpen: (id: string) => swipedId.value === id,
      onOpen: (id: string) => {
        swipedId.value = id;
      },
      onClose: state.closeSwipeActions,
    };
    return { ...swipeRowGestures(row), onMenu };
  }
  // A note stays where it is; its actions appear as soon as the finger went far enough.
  const open = (id: string) => {
    if (swipedId.value === id) return;
    hapticImpactIfEnabled();
    swipedId.value = id;
  };
  return {
    onMenu,
    onSwipeMove: ({ id, distance }) => {
      if (distance <= -swipeDistance) open(id);
    },
    onSwipeEnd: ({ id, velocity }) => {
      if (velocity < -swipeSpeed) open(id);
    },
  };
}
