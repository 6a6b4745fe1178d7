import type { KeptRecordings } from '#platform';
import type { AttachmentServices } from './AttachmentServices';
import { addAttachments } from './addAttachments';
import { awaitSameFiles } from './awaitSameFiles';
import type { Unsent } from './Unsent';

/**
 * What was being recorded or looked at when the app was ended comes to where it was meant for. A new card went at the start,
 * because nothing was in it; the recording then begins another one.
 */
export async function sendLeftRecordings(services: AttachmentServices, kept: KeptRecordings<Unsent>): Promise<void> {
  for (const { id, content, details } of await kept.list()) {
    const { target, kind = 'voice', durationMs = null, waveform = null } = details;
    const card = await services.cards.loadThread(target.threadId);
    const { id: threadId } = card && !card.deletedAt ? card : await services.cards.createThread({});
    awaitSameFiles(threadId); // The app may have ended just when it was stored.
    const isStored = await addAttachments(services, { ...target, threadId }, [nameless(content, kind)], {
      kind,
      voice: { durationMs, waveform },
      keeper: { hasAll: async () => true },
    });
    if (isStored) await kept.remove(id);
    else if (threadId !== target.threadId) await services.cards.discardUntouchedThread(threadId, ''); // Each start would add one.
  }
}

/** Of what was recorded, photographed or filmed here. */
export function nameless(content: Blob, kind: string): File {
  return new File([content], kind, { type: content.type });
}
