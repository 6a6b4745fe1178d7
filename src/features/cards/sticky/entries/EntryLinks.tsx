import { useEffect, useState } from 'preact/hooks';
import { CardLinkPreviewsBlock } from '#features/cards/links';
import type { NoteItem } from '../state/NoteItems';
import type { StickyNoteState } from '../state/StickyNoteState';

interface EntryLinksProps {
  readonly item: NoteItem;
  readonly note: StickyNoteState;
}

/** Half a typed address is no page to fetch, so these follow the text when its writer pauses. */
const pauseMillis = 1000;

/** The pages that an entry links to. */
export function EntryLinks({ item, note }: EntryLinksProps) {
  const { content, isCompleted } = item.message.value;
  const [text, setText] = useState(content);
  useEffect(() => {
    if (text === content) return;
    const timer = setTimeout(() => setText(content), pauseMillis);
    return () => clearTimeout(timer);
  }, [content]);
  return <CardLinkPreviewsBlock text={text} isCompleted={isCompleted} services={note.services} />;
}
