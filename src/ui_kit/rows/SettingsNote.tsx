import './SettingsNote.css';
import info from 'icon:ic:outline-info';
import { Icon } from '../marks/Icon';

/** A remark that belongs to the rows around it. */
export function SettingsNote({ text }: { readonly text: string }) {
  return (
    <p class="settings-note">
      <Icon icon={info} size={16} />
      <span>{text}</span>
    </p>
  );
}
