import type { Sql } from '#platform';
import { changedText } from './joinedText';

/** Where a text is being typed: the card's title, the input of its chat, one of its items, or the name of a group. */
type TypingPlace = 'title' | 'chatInput' | { readonly messageId: string } | { readonly groupId: string };

/** `chatChoices` is how the text in the chat's input will be sent. It never becomes a change of the card. */
export type DraftPlace = TypingPlace | 'chatChoices';

export interface CardDraft<Place extends DraftPlace = DraftPlace> {
  readonly threadId: string;
  readonly place: Place;
  readonly text: string;
  /** What stood there before, where others may write, too. */
  readonly textBefore?: string | undefined;
}

export type TypedDraft = CardDraft<TypingPlace>;

const messagePrefix = 'message:';
const groupPrefix = 'group:';

/** Texts as they were last typed, until the change that contains them is stored. */
export class CardDrafts {
  constructor(private readonly sql: Sql) {}

  keep({ threadId, place, text, textBefore }: CardDraft): void {
    this.sql.run(
      `INSERT INTO cards_drafts (thread_id, place, text, text_before) VALUES (?, ?, ?, ?)
       ON CONFLICT (thread_id, place) DO UPDATE SET text = excluded.text`,
      [threadId, placeText(place), text, textBefore ?? null],
    );
  }

  /**
   * The text becomes a change of its card: gives what is to be stored, with all that others wrote there. Where an earlier
   * change could not be stored, its draft is still there and tells what stood there before that.
   */
  finish({ threadId, place, text, textBefore }: CardDraft, stored: string): string {
    const draft = this.sql.first('DELETE FROM cards_drafts WHERE thread_id = ? AND place = ? RETURNING text_before', [
      threadId,
      placeText(place),
    ]);
    return changedText(draft?.text_before?.toString() ?? textBefore, text, stored);
  }

  forget(threadId: string, place: DraftPlace): void {
    this.sql.run('DELETE FROM cards_drafts WHERE thread_id = ? AND place = ?', [threadId, placeText(place)]);
  }

  /** An item that is moved takes along what is being typed in it. */
  moveAlong(itemId: string, from: string, to: string): void {
    const place = placeText({ messageId: itemId });
    this.sql.run('UPDATE OR REPLACE cards_drafts SET thread_id = ? WHERE thread_id = ? AND place = ?', [
      to,
      from,
      place,
    ]);
  }

  forgetGroupNames(threadId: string): void {
    this.sql.run('DELETE FROM cards_drafts WHERE thread_id = ? AND place GLOB ?', [threadId, `${groupPrefix}*`]);
  }

  /** Whether somebody is writing in the card. */
  hasText(threadId: string): boolean {
    return this.loadTyped().some((draft) => draft.threadId === threadId && draft.text.trim());
  }

  load(threadId: string, place: DraftPlace): string | null {
    const values = [threadId, placeText(place)];
    const row = this.sql.first('SELECT text FROM cards_drafts WHERE thread_id = ? AND place = ?', values);
    return row && String(row.text);
  }

  loadTyped(): readonly TypedDraft[] {
    return this.sql.all("SELECT * FROM cards_drafts WHERE place <> 'chatChoices'").map((row) => ({
      threadId: String(row.thread_id),
      place: parsePlace(String(row.place)),
      text: String(row.text),
    }));
  }
}

function placeText(place: DraftPlace): string {
  if (typeof place === 'string') return place;
  return 'groupId' in place ? groupPrefix + place.groupId : messagePrefix + place.messageId;
}

function parsePlace(text: string): TypingPlace {
  if (text === 'title' || text === 'chatInput') return text;
  if (text.startsWith(groupPrefix)) return { groupId: text.slice(groupPrefix.length) };
  return { messageId: text.slice(messagePrefix.length) };
}
