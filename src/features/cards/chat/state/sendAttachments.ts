import {
  type AttachmentTarget,
  captureAttachment,
  pickAttachments,
  sendRecording,
  type VoiceRecording,
} from '#features/cards/attachments';
import type { ThreadChatPageState } from './ThreadChatPageState';

/** Sends what the user picks now. */
export function sendPicked(chat: ThreadChatPageState, from: 'gallery' | 'files'): Promise<void> {
  return pickAttachments(chat.services, from, () => attachmentTarget(chat));
}

export function sendCaptured(chat: ThreadChatPageState): Promise<void> {
  const place = { threadId: chat.thread.peek().id, author: chat.composer.author.peek() };
  return captureAttachment(chat.services, place, () => attachmentTarget(chat));
}

export function sendVoice(chat: ThreadChatPageState, recording: VoiceRecording): Promise<void> {
  return sendRecording(chat.services, attachmentTarget(chat), recording);
}

/** How the next message would be sent. What is typed stays; what is quoted goes along. */
function attachmentTarget(chat: ThreadChatPageState): AttachmentTarget {
  const { composer, thread } = chat;
  const target = {
    threadId: thread.peek().id,
    author: composer.author.peek(),
    reference: composer.reference.peek(),
    createdAt: chat.messages.timeOfNext(chat.services.clock.now()),
  };
  composer.quote(null);
  chat.isMoreOpen.value = false;
  void chat.scrollToBottom(false);
  return target;
}
