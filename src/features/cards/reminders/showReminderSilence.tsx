import bell from 'icon:ic:outline-notifications';
import { allTexts } from '#l10n/later';
import { Button, CardActionSheetFrame } from '#ui_kit';
import type { ReminderServices } from './service/ReminderServices';
import { ReminderClosedNote } from './sheet/ReminderClosedNote';
import { showHomeScreenHelp } from './showHomeScreenHelp';

type SilenceServices = Pick<ReminderServices, 'navigator' | 'reminders'>;

/** Tells that reminders wait and do not ring here, with the way to change that. */
export async function showReminderSilence(services: SilenceServices): Promise<void> {
  const { navigator, reminders } = services;
  if (reminders.silence.value === 'unavailable') return showHomeScreenHelp(navigator);
  const t = allTexts.value;
  await navigator.push((page) => {
    const allow = () => {
      void endReminderSilence(services); // At once: browsers want a tap right before.
      page.close();
    };
    const actions = [
      <Button key="later" look="tinted" label={t.feedbackNotNow} onPress={() => page.close()} />,
      <Button key="allow" label={t.allow} onPress={allow} />,
    ];
    const texts = { title: t.remindersSilentHere, message: t.remindersSilentHereHint };
    return (
      <CardActionSheetFrame icon={bell} {...texts} actions={actions}>
        <ReminderClosedNote {...services} />
      </CardActionSheetFrame>
    );
  }, 'dialog');
}

/** Asks for the permission to notify where there is one. Needs a tap right before. */
export async function endReminderSilence({ navigator, reminders }: SilenceServices): Promise<void> {
  if (reminders.silence.value === 'unavailable') await showHomeScreenHelp(navigator);
  else await reminders.askToRing();
}
