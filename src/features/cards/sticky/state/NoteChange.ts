import type { CardMessage, CardMessagePatch, CardMessagesEdit } from '#features/cards/core';
import { isBlankEntry } from './isBlankEntry';

/** One step in a note. It holds what it changed in both directions, so it can be taken back. */
export interface NoteChange {
  readonly title?: { readonly before: string; readonly after: string };
  readonly added?: readonly CardMessage[];
  readonly removed?: readonly CardMessage[];
  /** Moving an item changes its sort index. */
  readonly patched?: readonly MessageChange[];
  /** The note to which the removed item goes, or from which the added one comes back, and its place there. */
  readonly otherNote?: { readonly id: string; readonly sortIndex: number };
}

export interface MessageChange {
  readonly id: string;
  readonly before: CardMessagePatch;
  readonly after: CardMessagePatch;
}

export const NoteChange = {
  /** The change of one item; fields that stay as they are do not take part. */
  patch(message: CardMessage, fields: CardMessagePatch): MessageChange {
    const names = (Object.keys(fields) as (keyof CardMessagePatch)[]).filter((name) => fields[name] !== message[name]);
    const pick = (source: CardMessagePatch) => Object.fromEntries(names.map((name) => [name, source[name]]));
    return { id: message.id, before: pick(message), after: pick(fields) };
  },

  isEmpty({ title, added = [], removed = [], patched = [] }: NoteChange): boolean {
    return (
      !title && added.length + removed.length === 0 && patched.every(({ after }) => Object.keys(after).length === 0)
    );
  },

  invert({ title, added = [], removed = [], patched = [], otherNote }: NoteChange): NoteChange {
    return {
      ...(otherNote && { otherNote }),
      ...(title && { title: { before: title.after, after: title.before } }),
      added: removed,
      removed: added,
      patched: patched.map(({ id, before, after }) => ({ id, before: after, after: before })),
    };
  },

  toEdit({ added = [], removed = [], patched = [] }: NoteChange): CardMessagesEdit {
    return {
      added,
      changed: patched.map(({ id, before, after }) => ({ id, patch: after, textBefore: before.content })),
      deletedIds: removed.filter((item) => !isBlankEntry(item)).map(({ id }) => id),
      emptyIds: removed.filter(isBlankEntry).map(({ id }) => id),
    };
  },
};
