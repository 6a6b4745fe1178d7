export { DragHandle } from './DragHandle';
export type { ListGestures, RowDrag } from './ListGestures';
export type { Point } from './PressTracker';
export { PullToRefresh } from './PullToRefresh';
export { SortableList } from './SortableList';
export { type SwipeAction, SwipeRow, swipeRowGestures } from './SwipeRow';
export { scrollerOf } from './scrollerOf';
export { sortTarget } from './sortTarget';
export { useListGestures } from './useListGestures';
