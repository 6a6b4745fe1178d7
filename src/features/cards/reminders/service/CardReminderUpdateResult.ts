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
  | 'notificationsUnavailable'
  | 'permissionDenied'
  | 'calendarPermissionDenied'
  | 'invalidTime'
  | 'noDestination'
  | 'cannotRing'
  | 'failed';
