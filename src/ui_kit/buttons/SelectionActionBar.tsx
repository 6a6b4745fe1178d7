import './SelectionActionBar.css';
import { Icon, type IconShape } from '../marks/Icon';
import { Pressable } from '../touch/Pressable';

interface SelectionAction {
  readonly icon: IconShape;
  readonly label: string;
  readonly isDestructive?: boolean;
  readonly onPress: () => void;
}

interface SelectionActionBarProps {
  readonly label: string;
  readonly actions: readonly SelectionAction[];
  /** Without a selection the actions stay visible but do nothing. */
  readonly hasSelection: boolean;
}

/** Lies at the lower edge while the user selects things, and offers what can be done with them. */
export function SelectionActionBar({ label, actions, hasSelection }: SelectionActionBarProps) {
  return (
    <div class="selection-action-bar" role="toolbar" aria-label={label} data-lower-bar>
      {actions.map((action) => (
        <Pressable
          key={action.label}
          class="selection-action"
          data-destructive={action.isDestructive}
          disabled={!hasSelection}
          onPress={action.onPress}
        >
          <Icon icon={action.icon} size={24} />
          <span>{action.label}</span>
        </Pressable>
      ))}
    </div>
  );
}
