import './NoteSearchBar.css';
import close from 'icon:ic:round-close';
import down from 'icon:ic:round-keyboard-arrow-down';
import up from 'icon:ic:round-keyboard-arrow-up';
import { texts } from '#l10n';
import { IconButton, ItemSearchBar } from '#ui_kit';
import type { NoteSearch } from '../state/NoteSearch';

/** Takes the place of the top bar while the note is searched. */
export function NoteSearchBar({ search }: { readonly search: NoteSearch }) {
  const { text, matchIds, currentIndex } = search;
  const count = matchIds.value.length;
  return (
    <header class="note-search-bar">
      <IconButton icon={close} label={texts.value.close} onPress={() => search.close()} />
      <ItemSearchBar
        text={text.value}
        isFocusedAtOnce={search.isTypedAtOnce}
        onInput={(next) => search.type(next)}
        onSubmit={() => search.go(1)}
      />
      <span class="note-search-count text-label" role="status">
        {currentIndex.value + 1}/{count}
      </span>
      <IconButton icon={up} label={texts.value.previousMatch} disabled={count === 0} onPress={() => search.go(-1)} />
      <IconButton icon={down} label={texts.value.nextMatch} disabled={count === 0} onPress={() => search.go(1)} />
    </header>
  );
}
