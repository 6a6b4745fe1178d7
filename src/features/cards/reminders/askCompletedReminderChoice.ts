import alarm from 'icon:ic:outline-alarm';
import { allTexts } from '#l10n/later';
import { askChoice, type Navigator } from '#ui_kit';

type CompletedReminderChoice = 'cancel' | 'clearReminder' | 'keepReminder';

/** Asks what becomes of the reminder of a todo that is done before it rang. */
export async function askCompletedReminderChoice(navigator: Navigator): Promise<CompletedReminderChoice> {
  const t = allTexts.value;
  const choice = await askChoice<CompletedReminderChoice>(navigator, {
    icon: alarm,
    title: t.todoMarkCompletedTitle,
    message: t.reminderTodoPendingPrompt,
    choices: [
      { answer: 'clearReminder', label: t.reminderClear },
      { answer: 'keepReminder', label: t.reminderKeepOne },
    ],
  });
  return choice ?? 'cancel';
}
