export { attachmentFailureText, type ImportedKind } from './AttachmentFailure';
export type { AttachmentServices } from './AttachmentServices';
export { type AttachmentTarget, addAttachments } from './addAttachments';
export { allArrived, arrivingItems, followArriving } from './arrivingItems';
export { importAttachment } from './importAttachment';
export { pickAttachments } from './pickAttachments';
export { VoiceRecordButton } from './VoiceRecordButton';
export type { VoiceRecording } from './VoiceRecorderState';
