import type { AttachmentTarget } from './addAttachments';
import type { VoiceDetails } from './importAttachment';

/** What is known of a recording or photo before it is in its card. */
export interface Unsent extends Partial<VoiceDetails> {
  /** Without it, a voice note. */
  readonly kind?: 'image' | 'video';
  readonly target: AttachmentTarget;
}
