export {
  askArchiveWithReminder,
  hasPendingReminder,
  type RemindersOfCards,
  type RemindingCard,
} from './askArchiveWithReminder';
export { askCompletedReminderChoice } from './askCompletedReminderChoice';
export { editCardReminder, editItemReminder } from './editReminder';
export { passedMinutes } from './passedMinutes';
export { ReminderChip } from './ReminderChip';
export { CardReminderActions } from './service/CardReminderActions';
export { CardReminderService } from './service/CardReminderService';
export type { BringBackReminders, CardReminders } from './service/CardReminders';
export type { ReminderServices } from './service/ReminderServices';
export { ReminderSheetResult } from './service/ReminderSheetResult';
export { reminderGlanceText } from './service/reminderTimeText';
export { CardReminderPresetsPage } from './sheet/CardReminderPresetsPage';
export { openReminderSheet } from './sheet/openReminderSheet';
export { isReminderPending, shownReminder } from './shownReminder';
export { showReminderOutcome } from './showReminderOutcome';
export { endReminderSilence, showReminderSilence } from './showReminderSilence';
