import { CardMessageAuthor, CardMessageReference } from '#features/cards/core';
import type { Time } from '#platform';

/** How the message that is being written will be sent. */
export interface UnsentChoices {
  readonly type: 'idea' | 'todo';
  readonly author: CardMessageAuthor;
  /** What it will quote. */
  readonly reference: CardMessageReference | null;
}

export const UnsentChoices = {
  toText({ type, author, reference }: UnsentChoices): string {
    return JSON.stringify({ type, author, reference: reference && CardMessageReference.toJson(reference) });
  },

  /** Null when nothing was kept. */
  fromText(text: string | null, now: Time): UnsentChoices | null {
    if (!text) return null;
    const { type, author, reference } = JSON.parse(text);
    return {
      type: type === 'todo' ? 'todo' : 'idea',
      author: CardMessageAuthor.decode(author, 'sender'),
      reference: CardMessageReference.fromJson(reference, now),
    };
  },
};
