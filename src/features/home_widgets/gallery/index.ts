export { WidgetGalleryPage, type WidgetGalleryServices } from './WidgetGalleryPage';
