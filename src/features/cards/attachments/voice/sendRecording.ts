import type { AttachmentServices } from '../adding/AttachmentServices';
import { type AttachmentTarget, addAttachments } from '../adding/addAttachments';
import type { VoiceRecording } from './VoiceRecorderState';

/** Adds a voice note. What cannot be stored now is tried again after the next start. */
export async function sendRecording(
  services: AttachmentServices,
  target: AttachmentTarget,
  { file, keeper, ...voice }: VoiceRecording,
): Promise<void> {
  if (await addAttachments(services, target, [file], { kind: 'voice', voice, keeper })) await keeper.end();
}
