import type { Sql } from '#platform';

/** Where a text is being typed: the card's title, the input of its chat, or one of its items. */
export type DraftPlace = 'title' | 'chatInput' | { readonly messageId: string };

export interface CardDraft {
  readonly threadId: string;
  readonly place: DraftPlace;
  readonly text: string;
}

const messagePrefix = 'message:';

/** Texts as they were last typed, until the change that contains them is stored. */
export class CardDrafts {
  constructor(private readonly sql: Sql) {}

  keep({ threadId, place, text }: CardDraft): void {
    this.sql.run(
      `INSERT INTO cards_drafts (thread_id, place, text) VALUES (?, ?, ?)
       ON CONFLICT (thread_id, place) DO UPDATE SET text = excluded.text`,
      [threadId, placeText(place), text],
    );
  }

  forget(threadId: string, place: DraftPlace): void {
    this.sql.run('DELETE FROM cards_drafts WHERE thread_id = ? AND place = ?', [threadId, placeText(place)]);
  }

  hasText(threadId: string): boolean {
    return this.sql.first("SELECT 1 FROM cards_drafts WHERE thread_id = ? AND trim(text) <> ''", [threadId]) !== null;
  }

  loadAll(): readonly CardDraft[] {
    return this.sql.all('SELECT * FROM cards_drafts').map((row) => {
      const place = String(row.place);
      return {
        threadId: String(row.thread_id),
        place: place === 'title' || place === 'chatInput' ? place : { messageId: place.slice(messagePrefix.length) },
        text: String(row.text),
      };
    });
  }
}

function placeText(place: DraftPlace): string {
  return typeof place === 'string' ? place : messagePrefix + place.messageId;
}
