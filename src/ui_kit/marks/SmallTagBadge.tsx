import './SmallTagBadge.css';

interface SmallTagBadgeProps {
  readonly label: string;
  readonly isCompact?: boolean;
  readonly isOnPrimary?: boolean;
}

/** One short word beside a title. */
export function SmallTagBadge({ label, isCompact = false, isOnPrimary = false }: SmallTagBadgeProps) {
  return (
    <span class="small-tag-badge" data-compact={isCompact} data-on-primary={isOnPrimary}>
      {label}
    </span>
  );
}
