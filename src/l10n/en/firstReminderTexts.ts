import { pluralIn } from '#l10n/plural';

const plural = pluralIn('en');

export const firstReminderTexts = {
  noteReminder: 'Note reminder',
  ideaReminder: 'Idea reminder',
  failedToClearReminder: 'Failed to clear reminder',
  taskReminder: 'Task reminder',
  reminder: 'Reminder',
  schedule: 'Schedule',
  calendarSyncFailedUnknownReason: 'Calendar sync failed (unknown reason).',
  setReminder: 'Set reminder',
  alertMinutesBefore: (minutes: number) => `${minutes} min before`,
  noteReminderDue: 'A note reminder is due',
  noteReminderDueWithTitle: (title: string) => `Note "${title}" is due`,
  taskReminderDue: 'A task reminder is due',
  ideaReminderDue: 'An idea reminder is due',
  reminderBatchCancelNote: 'Any pending reminders on the selected notes will be cancelled as well.',
  reminderClearAll: 'Clear reminders',
  reminderKeepAll: 'Keep reminders',
  reminderArchivePendingPrompt:
    'This note (and possibly its to-dos) has pending reminders and synced calendar events. Keep them firing after archiving, or clear them now?',
  reminderArchiveManyPrompt:
    'The selected notes have pending reminders. Keep them firing after archiving, or clear them now?',
  reminderCount: (count: number) =>
    plural(count, { zero: '0 reminders', one: '1 reminder', other: `${count} reminders` }),
  reminderCancelledWithNote: 'Any pending reminders on this note and its to-dos will be cancelled as well.',
  openForNextReminders: 'Open Corvelin to keep your repeating reminders ringing.',
  calendarServerUnreachable: 'The server does not answer. Check its address and your connection.',
  calendarLoginUnsupported: 'This server takes only Digest logins, which Corvelin cannot use.',
  noCalendarsAtAddress: 'There are no calendars at this address.',
};
