export { ScheduleEntry, type ScheduleEntryKind } from './ScheduleEntry';
export { type ScheduleFocus, type ScheduleServices, ScheduleState } from './ScheduleState';
