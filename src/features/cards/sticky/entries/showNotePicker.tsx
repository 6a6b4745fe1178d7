import './showNotePicker.css';
import noteIcon from 'icon:ic:outline-sticky-note-2';
import { useComputed, useSignal, useSignalEffect } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import type { CardMessage, CardsRepository, CardThread } from '#features/cards/core';
import { texts } from '#l10n';
import { type FileStore, hasWords, plainLetters, searchWords } from '#platform';
import { EmptyState, ItemSearchBar, type OpenPage, Sheet } from '#ui_kit';
import { scrollerOf } from '#ui_kit/lists';
import type { StickyNoteServices } from '../state/StickyNoteServices';
import { StickyNotePickerCard } from './StickyNotePickerCard';

/** Lets the user choose another note that can take an item. */
export async function showNotePicker(
  { cards, files, navigator }: StickyNoteServices,
  thread: CardThread,
): Promise<CardThread | undefined> {
  const threads = await cards.loadThreads();
  const notes = threads.filter(({ id, isArchived, deletedAt }) => id !== thread.id && !isArchived && !deletedAt);
  const firstItems = await cards.loadMessagesOf(notes.slice(0, notesInPart).map(({ id }) => id));
  return navigator.push<CardThread>((page) => {
    return <NotePicker notes={notes} firstItems={firstItems} cards={cards} files={files} page={page} />;
  }, 'sheet');
}

interface NotePickerProps {
  readonly notes: readonly CardThread[];
  readonly firstItems: ReadonlyMap<string, readonly CardMessage[]>;
  readonly cards: CardsRepository;
  readonly files: FileStore;
  readonly page: OpenPage<CardThread>;
}

const fewNotes = 8;
/** More than a screenful. */
const notesInPart = 24;

/** The notes and their items come in parts: as far as the user scrolls, and all of them for a search. */
function NotePicker({ notes, firstItems, cards, files, page }: NotePickerProps) {
  const t = texts.value;
  const list = useRef<HTMLDivElement>(null);
  const items = useSignal(firstItems);
  const query = useSignal('');
  const limit = useSignal(notesInPart);
  const found = useComputed(() => {
    const words = searchWords(query.value);
    return notes.filter(({ id, title }) => {
      const own = items.value.get(id);
      return own && hasWords(plainLetters([title, ...own.map(({ content }) => content)].join('\0')), words);
    });
  });
  useSignalEffect(() => {
    const wanted = query.value.trim() ? notes : notes.slice(0, limit.value);
    const missing = wanted.filter(({ id }) => !items.value.has(id)).slice(0, notesInPart);
    if (missing.length === 0) return;
    void cards.loadMessagesOf(missing.map(({ id }) => id)).then((loaded) => {
      items.value = new Map([...items.value, ...loaded]);
    });
  });
  useEffect(() => {
    const scroller = list.current && scrollerOf(list.current);
    const showMore = () => {
      if (scroller && scroller.scrollHeight - scroller.scrollTop < 3 * scroller.clientHeight) {
        limit.value = Math.min(limit.peek() + notesInPart, notes.length);
      }
    };
    scroller?.addEventListener('scroll', showMore, { passive: true });
    return () => scroller?.removeEventListener('scroll', showMore);
  }, []);
  return (
    <Sheet title={t.moveToAnotherNote} isTall={notes.length > fewNotes} onClose={() => page.close()}>
      {notes.length === 0 && (
        <EmptyState icon={noteIcon} title={t.noOtherNotesYet} message={t.createNoteFirstToMoveItems} />
      )}
      {notes.length > fewNotes && (
        <div class="note-picker-search">
          <ItemSearchBar
            text={query.value}
            resultCount={found.value.length}
            onInput={(text) => {
              query.value = text;
              limit.value = notesInPart;
              if (list.current) scrollerOf(list.current).scrollTop = 0;
            }}
          />
        </div>
      )}
      <div ref={list} class="note-picker">
        {found.value.slice(0, limit.value).map((note) => (
          <StickyNotePickerCard
            key={note.id}
            thread={note}
            items={items.value.get(note.id) ?? []}
            files={files}
            onPress={() => page.close(note)}
          />
        ))}
      </div>
      {notes.length > 0 && items.value.size === notes.length && found.value.length === 0 && (
        <EmptyState title={t.noMatches} message={t.tryADifferentKeyword} />
      )}
    </Sheet>
  );
}
