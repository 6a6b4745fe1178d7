export { WidgetFeed } from '#features/home_widgets';
