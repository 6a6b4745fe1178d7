export { showTodoGroupManager } from './showTodoGroupManager';
export { TodoGroupSwitcherBar } from './TodoGroupSwitcherBar';
export { type GroupedNote, TodoGroups } from './TodoGroups';
