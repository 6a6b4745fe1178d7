import './SwipeRow.css';
import type { ComponentChildren } from 'preact';
import type { IconShape } from '#ui_kit';
import { hapticImpactIfEnabled, Icon, Pressable } from '#ui_kit';
import type { ListGestures } from './ListGestures';

export interface SwipeAction {
  readonly label: string;
  readonly icon: IconShape;
  readonly isDestructive?: boolean;
  readonly onPress: () => void;
}

interface SwipeRowProps {
  readonly actions: readonly SwipeAction[];
  readonly isOpen: boolean;
  readonly onClose: () => void;
  readonly children: ComponentChildren;
}

const panelWidth = 140;

/** A row that slides aside to show what can be done with it. `swipeRowGestures` moves it. */
export function SwipeRow({ actions, isOpen, onClose, children }: SwipeRowProps) {
  return (
    <div class="swipe-row" data-open={isOpen}>
      <div class="swipe-row-actions">
        {actions.map((action) => (
          <Pressable
            key={action.label}
            class="swipe-row-action"
            data-destructive={action.isDestructive}
            onPress={action.onPress}
          >
            <Icon icon={action.icon} size={20} />
            <span>{action.label}</span>
          </Pressable>
        ))}
      </div>
      <div class="swipe-row-content">
        {children}
        {isOpen && <button type="button" class="swipe-row-cover" tabIndex={-1} aria-hidden="true" onClick={onClose} />}
      </div>
    </div>
  );
}

interface OpenRow {
  readonly isOpen: (id: string) => boolean;
  readonly onOpen: (id: string) => void;
  readonly onClose: () => void;
}

/** The part of a list's gestures that opens and closes its `SwipeRow`s, one at a time. */
export function swipeRowGestures({ isOpen, onOpen, onClose }: OpenRow): ListGestures {
  const partsOf = (row: HTMLElement) => {
    return [
      row.querySelector<HTMLElement>('.swipe-row'),
      row.querySelector<HTMLElement>('.swipe-row-content'),
    ] as const;
  };
  return {
    onSwipeMove({ id, row, distance }) {
      const [swipeRow, content] = partsOf(row);
      const offset = Math.min(0, Math.max(-panelWidth, distance - (isOpen(id) ? panelWidth : 0)));
      if (!swipeRow || !content) return;
      swipeRow.dataset.moving = 'true';
      content.style.transform = `translateX(calc(${offset}px * var(--inline-direction, 1)))`;
    },
    onSwipeEnd({ id, row, distance, velocity }) {
      const wasOpen = isOpen(id);
      const offset = distance - (wasOpen ? panelWidth : 0);
      const opens = velocity < -180 || (offset <= -32 && !(wasOpen && velocity > 180));
      const [swipeRow, content] = partsOf(row);
      delete swipeRow?.dataset.moving;
      content?.style.removeProperty('transform');
      if (opens && !wasOpen) {
        hapticImpactIfEnabled();
        onOpen(id);
      }
      if (!opens && wasOpen) onClose();
    },
  };
}
