/*
 * Shows the archive as dated sections of cards, with a header that gives way to a search bar while
 * the search is open. The search and the cards live in signals on the model; reading their values
 * while rendering makes the page draw itself anew when they change. Input goes the other way,
 * through the model's search, whose result comes back as the number of hits and the groups.
 */
import './CardsArchivePage.css';
import searchOff from 'icon:ic:baseline-search-off';
import archive from 'icon:ic:outline-archive';
import searchIcon from 'icon:ic:round-search';
import { useEffect } from 'preact/hooks';
import { texts } from '#l10n';
import { ActivityIndicator, EmptyState, GroupedPageHeader, IconButton, ItemSearchBar, type OpenPage } from '#ui_kit';
import { useBoardMeasures } from '../board/boardMeasures';
import { ArchiveBoard } from './ArchiveBoard';
import type { CardsArchiveModel } from './CardsArchiveModel';

interface CardsArchivePageProps {
  readonly model: CardsArchiveModel;
  readonly page: OpenPage;
}

/** The cards that were put away, by the day of their last change. */
export function CardsArchivePage({ model, page }: CardsArchivePageProps) {
  const { search } = model;
  // What follow() returns becomes the effect's cleanup, so it ends with the page or when another
  // model comes.
  useEffect(() => model.follow(), [model]);
  // Going back is offered to the search first, so that an open search can close before the page
  // does.
  useEffect(() => page.interceptBack((wasShown) => !wasShown && search.closeIfOpen()), [page, search]);
  const t = texts.value;
  return (
    <div class="archive-page">
      {search.isOpen.value ? (
        <div class="archive-page-search">
          <ItemSearchBar
            text={search.text.value}
            hint={t.archiveSearchHint}
            isFocusedAtOnce
            resultCount={model.found.value.length}
            onInput={(text) => search.type(text)}
            onCancel={() => search.close()}
          />
        </div>
      ) : (
        <GroupedPageHeader
          title={t.archive}
          onBack={() => page.close()}
          action={<IconButton icon={searchIcon} label={t.search} onPress={() => search.open()} />}
        />
      )}
      <main class="archive-page-content">
        <Content model={model} />
      </main>
    </div>
  );
}

function Content({ model }: { readonly model: CardsArchiveModel }) {
  const measures = useBoardMeasures('masonry');
  const t = texts.value;
  if (model.list.isLoading.value) return <ActivityIndicator isCentred />;
  // The order counts: an empty list that is still loading must not be called empty. Here the whole
  // archive is empty; below, the archive has cards but no group is left to show.
  if (!model.list.threads.value.length) {
    return <EmptyState icon={archive} title={t.noArchivedItemsYet} message={t.archivedCardsFromNotesAppearHere} />;
  }
  const groups = model.groups.value;
  if (!groups.length) return <EmptyState icon={searchOff} title={t.noResultsFound} message={t.tryADifferentKeyword} />;
  return groups.map(({ label, threads }) => (
    <section key={label}>
      <h2 class="archive-page-date">{label}</h2>
      <ArchiveBoard model={model} measures={measures} label={label} threads={threads} />
    </section>
  ));
}
