const plainTypes = ['new_note', 'new_chat', 'open_temporary_note', 'open_temporary_chat', 'open_overdue'] as const;
const textTypes = ['open_thread', 'open_chat', 'open_message', 'open_widget', 'share_text'] as const;

/** Something that the user asked for outside the app: by a shortcut, a tapped notification, a shared text. */
export type LaunchAction =
  | { readonly type: (typeof plainTypes)[number] }
  /** `text` is the shared text, or the card's id; `open_message` adds ":" and the item's id. */
  | { readonly type: (typeof textTypes)[number]; readonly text: string };

/** Takes a type alone, or an object with `type` and `text`. Null for everything that makes no sense. */
export function parseLaunchAction(payload: unknown): LaunchAction | null {
  const fields = typeof payload === 'string' ? { type: payload } : payload;
  if (typeof fields !== 'object' || fields === null) return null;
  const { type, text = '' } = fields as { readonly type?: unknown; readonly text?: unknown };
  const plainType = plainTypes.find((name) => name === type);
  if (plainType) return { type: plainType };
  const textType = textTypes.find((name) => name === type);
  const trimmed = String(text ?? '').trim();
  if (!textType || !trimmed) return null;
  const [threadId, messageId] = trimmed.split(':');
  return textType === 'open_message' && !(threadId && messageId) ? null : { type: textType, text: trimmed };
}

/**
 * What a reminder's notification carries: `thread:CARD` or `message:CARD:ITEM`. When it tells of several, it is `overdue`,
 * or has one line for each; the first one is opened.
 */
export function parseNotificationPayload(payload: string): LaunchAction | null {
  const [first = ''] = payload.split('\n');
  const [kind, threadId, messageId] = first.split(':');
  if (kind === 'overdue') return { type: 'open_overdue' };
  if (kind === 'thread') return parseLaunchAction({ type: 'open_thread', text: threadId });
  if (kind === 'message') return parseLaunchAction({ type: 'open_message', text: `${threadId}:${messageId ?? ''}` });
  return null;
}
