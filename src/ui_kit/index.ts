export { type LayerKind, Navigator, type OpenPage } from './Navigator';
export { NavigatorView } from './NavigatorView';
