import './SettingsRow.css';
import { Icon, type IconShape } from '../marks/Icon';

interface SettingsRowHeadProps {
  readonly icon?: IconShape | undefined;
  readonly title: string;
  readonly subtitle?: string | undefined;
}

/** With what each row of a `GroupedCard` begins. */
export function SettingsRowHead({ icon, title, subtitle }: SettingsRowHeadProps) {
  return (
    <>
      {icon && (
        <span class="settings-row-icon">
          <Icon icon={icon} size={20} />
        </span>
      )}
      <span class="settings-row-texts">
        <span>{title}</span>
        {subtitle && <span class="settings-row-subtitle">{subtitle}</span>}
      </span>
    </>
  );
}
