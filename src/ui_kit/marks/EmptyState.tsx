import './EmptyState.css';
import type { ComponentChildren } from 'preact';
import { Icon, type IconShape } from './Icon';

interface EmptyStateProps {
  readonly icon?: IconShape;
  /** The address of a picture; it takes the icon's place. */
  readonly picture?: string;
  readonly title: string;
  readonly message?: string;
  readonly action?: ComponentChildren;
}

/** Stands where a list has nothing to show, and says what to do about it. */
export function EmptyState({ icon, picture, title, message, action }: EmptyStateProps) {
  return (
    <div class="empty-state">
      {picture ? <img class="empty-state-picture" src={picture} alt="" /> : null}
      {icon && !picture ? (
        <span class="empty-state-icon">
          <Icon icon={icon} size={30} />
        </span>
      ) : null}
      <h2 class="text-title">{title}</h2>
      {message && <p class="empty-state-message text-body">{message}</p>}
      {action}
    </div>
  );
}
