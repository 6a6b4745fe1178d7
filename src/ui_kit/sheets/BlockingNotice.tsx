import './BlockingNotice.css';
import { Button } from '../buttons/Button';
import { Icon, type IconShape } from '../marks/Icon';

interface BlockingNoticeProps {
  readonly icon: IconShape;
  readonly title: string;
  readonly message: string;
  readonly action?: { readonly label: string; readonly onPress: () => void };
}

/** Fills the screen when the app cannot go on without the user. */
export function BlockingNotice({ icon, title, message, action }: BlockingNoticeProps) {
  return (
    <main class="blocking-notice">
      <span class="blocking-notice-icon">
        <Icon icon={icon} size={48} />
      </span>
      <h1 class="blocking-notice-title">{title}</h1>
      <p class="blocking-notice-message">{message}</p>
      {action && <Button label={action.label} isWide onPress={action.onPress} />}
    </main>
  );
}
