export { HomeWidgetSyncService } from './HomeWidgetSyncService';
export { WidgetFeed } from './WidgetFeed';
