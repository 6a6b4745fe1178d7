import type { KeptRecordings } from '#platform';
import type { AttachmentServices } from './AttachmentServices';
import { type AttachmentTarget, addAttachments } from './addAttachments';
import type { UnsentVoice, VoiceRecording } from './VoiceRecorderState';

/** Adds a voice note. What cannot be stored now is tried again after the next start. */
export async function sendRecording(
  services: AttachmentServices,
  target: AttachmentTarget,
  { file, keeper, ...voice }: VoiceRecording,
): Promise<void> {
  if (await addAttachments(services, target, [file], { kind: 'voice', voice })) await keeper.end();
}

/**
 * What was being recorded when the app was ended comes to where it was meant for. A new card went at the start, because
 * nothing was in it; the recording then begins another one.
 */
export async function sendLeftRecordings(
  services: AttachmentServices,
  kept: KeptRecordings<UnsentVoice>,
): Promise<void> {
  for (const { id, sound, details } of await kept.list()) {
    const { target, ...voice } = details;
    const card = await services.cards.loadThread(target.threadId);
    const { id: threadId } = card && !card.deletedAt ? card : await services.cards.createThread({});
    const file = new File([sound], 'voice', { type: sound.type });
    const isStored = await addAttachments(services, { ...target, threadId }, [file], { kind: 'voice', voice });
    if (isStored) await kept.remove(id);
    else if (threadId !== target.threadId) await services.cards.discardUntouchedThread(threadId, ''); // Each start would add one.
  }
}
