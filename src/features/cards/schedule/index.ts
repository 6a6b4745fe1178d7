export { openFocusedSchedule, openOverdueTodos } from './openSchedule';
export { SchedulePage } from './SchedulePage';
export { type ScheduleServices, ScheduleState } from './state/ScheduleState';
