export { attachmentFailureText, type ImportedKind } from './AttachmentFailure';
export type { AttachmentServices } from './AttachmentServices';
export { type AttachmentTarget, addAttachments } from './addAttachments';
export { allArrived, arrivingItems } from './arrivingItems';
export { importAttachment } from './importAttachment';
