import './StickySwipeOverlay.css';
import close from 'icon:ic:round-close';
import { useEffect, useRef } from 'preact/hooks';
import { texts } from '#l10n';
import { Icon, IconButton, Pressable } from '#ui_kit';
import type { SwipeAction } from '#ui_kit/lists';

interface StickySwipeOverlayProps {
  readonly actions: readonly SwipeAction[];
  /** Wide, low notes have their actions side by side. */
  readonly isLow: boolean;
  readonly onClose: () => void;
}

/** Lies over a note that was swiped, and offers what can be done with it. */
export function StickySwipeOverlay({ actions, isLow, onClose }: StickySwipeOverlayProps) {
  const list = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // The lower end of a high note can lie below the screen, or under the bar there.
    list.current?.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }, []);
  return (
    <div class="sticky-swipe" data-low={isLow}>
      <button type="button" class="sticky-swipe-ground" tabIndex={-1} aria-hidden="true" onClick={onClose} />
      {!isLow && (
        <IconButton class="sticky-swipe-close" icon={close} iconSize={16} label={texts.value.close} onPress={onClose} />
      )}
      <div ref={list} class="sticky-swipe-actions">
        {actions.map(({ label, icon, isDestructive, onPress }) => (
          <Pressable
            key={label}
            class="sticky-swipe-action"
            aria-label={label}
            data-destructive={isDestructive}
            onPress={onPress}
          >
            <Icon icon={icon} size={17} />
            <span>{label}</span>
          </Pressable>
        ))}
      </div>
    </div>
  );
}
