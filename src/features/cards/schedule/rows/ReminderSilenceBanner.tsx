import icon from 'icon:ic:round-notifications-off';
import { endReminderSilence, type ReminderServices } from '#features/cards/reminders';
import { allTexts } from '#l10n/later';
import { ScheduleBanner } from './ScheduleBanner';

/** Says that reminders wait and do not ring here, as long as the user did not decide so. */
export function ReminderSilenceBanner({ services }: { readonly services: ReminderServices }) {
  const t = allTexts.value;
  const silence = services.reminders.silence.value;
  if (!silence) return null;
  const [title, message] =
    silence === 'notAsked' ? [t.remindersSilentHere, t.allowNotificationsTitle] : [t.tabCannotRing, t.showDetails];
  return (
    <ScheduleBanner icon={icon} title={title} message={message} onPress={() => void endReminderSilence(services)} />
  );
}
