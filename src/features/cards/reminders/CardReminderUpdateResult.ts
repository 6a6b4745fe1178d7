/** What became of a change of a reminder. */
export type CardReminderUpdateResult =
  | 'saved'
  | 'savedWithCalendarFailed'
  | 'savedWithAppReminderFailed'
  | 'savedWithBothDestinationsFailed'
  | 'cleared'
  | 'clearedWithCalendarFailed'
  | 'removedOne'
  | 'removedOneWithCalendarFailed'
  | 'permissionDenied'
  | 'calendarPermissionDenied'
  | 'invalidTime'
  | 'noDestination'
  | 'cannotRing'
  | 'failed';
