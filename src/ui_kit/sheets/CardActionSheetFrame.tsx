import './CardActionSheetFrame.css';
import '../pages/Scrim.css';
import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { Icon, type IconShape } from '../marks/Icon';

interface CardActionSheetFrameProps {
  readonly title: string;
  readonly icon?: IconShape | undefined;
  readonly isDestructive?: boolean;
  readonly message?: string | undefined;
  readonly children?: ComponentChildren;
  /** Two buttons share a line, more stand below each other. */
  readonly actions: readonly ComponentChildren[];
}

/** The panel of every question and small entry in the middle of the screen. */
export function CardActionSheetFrame(props: CardActionSheetFrameProps) {
  const { title, icon, isDestructive = false, message, children, actions } = props;
  const id = useId();
  return (
    <div
      class="card-action-sheet"
      role="alertdialog"
      aria-modal="true"
      aria-labelledby={id}
      aria-describedby={`${id}-text`}
    >
      <div class="scrim" />
      <div class="card-action-sheet-panel">
        <header class="card-action-sheet-header">
          {icon && (
            <span class="card-action-sheet-icon" data-destructive={isDestructive}>
              <Icon icon={icon} size={19} />
            </span>
          )}
          <h2 id={id}>{title}</h2>
        </header>
        <p id={`${id}-text`} class="card-action-sheet-message">
          {message}
        </p>
        {children}
        <div class="card-action-sheet-actions" data-stacked={actions.length > 2}>
          {actions}
        </div>
      </div>
    </div>
  );
}
