export { type OverdueTodo, overdueTodoKey } from './findOverdueTodos';
export { ReminderLists } from './ReminderLists';
export type { DueReminder, ReminderRound } from './ReminderQueue';
export { ReminderStore, type ReplacedReminder } from './ReminderStore';
export {
  keyOfStored,
  placeOf,
  type ReminderPlace,
  type ReminderTarget,
  reminderKeyAt,
  reminderKeyOf,
} from './ReminderTarget';
export { readSchedule, type ScheduleEntryKind, type StoredSchedule } from './readSchedule';
export {
  addMonths,
  calendarStart,
  isOccurrenceOf,
  isRepeating,
  latestPassed,
  losesDay,
  reminderOccurrences,
} from './reminderOccurrences';
export { plannedTimes } from './ringTimes';
export { scheduledTimes } from './scheduledTimes';
