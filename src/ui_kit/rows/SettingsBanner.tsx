import './SettingsBanner.css';
import { Button } from '../buttons/Button';
import { Icon, type IconShape } from '../marks/Icon';

interface SettingsBannerProps {
  readonly icon: IconShape;
  readonly text: string;
  readonly isError?: boolean;
  readonly action?: { readonly label: string; readonly onPress: () => void };
}

/** Something the user should know before the rows below, with the way to deal with it. */
export function SettingsBanner({ icon, text, isError = false, action }: SettingsBannerProps) {
  return (
    <div class="settings-banner" data-error={isError}>
      <Icon icon={icon} size={20} />
      <p>{text}</p>
      {action && <Button label={action.label} look="plain" onPress={action.onPress} />}
    </div>
  );
}
