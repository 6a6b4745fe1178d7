export { CardLinkPreviewsBlock } from './CardLinkPreviewsBlock';
export { LinkPreviewService } from './LinkPreviewService';
export type { LinkPreviewServices } from './LinkPreviewServices';
export { prepareLinkPreviews } from './prepareLinkPreviews';
