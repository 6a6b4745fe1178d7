/** The names under which a phone knows the widgets. */
export const widgetKinds = [
  'TemporaryChatWidget',
  'QuickActionsWidget',
  'TodayTodosWidget',
  'UpcomingRemindersWidget',
  'UpcomingWeekWidget',
  'CountdownWidget',
  'InboxTodosWidget',
  'PriorityQuadrantWidget',
  'WeeklyStatsWidget',
  'PinnedThreadWidget',
  'LatestIdeaWidget',
  'RecentThreadsWidget',
  'RecentChatsWidget',
] as const;
