import './TrashedNotePage.css';
import { cardGroundStyle } from '#features/cards/appearance';
import type { CardThread } from '#features/cards/core';
import type { OpenPage } from '#ui_kit';
import type { CardsTrashModel } from './CardsTrashModel';
import { TrashedNoteActionBar } from './TrashedNoteActionBar';

interface TrashedNotePageProps {
  readonly model: CardsTrashModel;
  readonly thread: CardThread;
  readonly page: OpenPage;
}

/** A note in the trash: it can be read, restored and deleted for ever. */
export function TrashedNotePage({ model, thread, page }: TrashedNotePageProps) {
  return (
    <div class="trashed-note" style={cardGroundStyle(thread)}>
      <div class="trashed-note-page">{model.services.renderReadOnlyNote(thread, page)}</div>
      <TrashedNoteActionBar model={model} thread={thread} onClose={() => page.close()} />
    </div>
  );
}
