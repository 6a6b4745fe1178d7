import type { CardsOverviewState } from '../state/CardsOverviewState';
import { CardsArchiveModel } from './CardsArchiveModel';
import { CardsArchivePage } from './CardsArchivePage';

/** Shows what was put away; with a text, what has it. */
export function openArchive(state: CardsOverviewState, searchedText = ''): Promise<unknown> {
  const model = new CardsArchiveModel(state);
  if (searchedText) {
    model.search.open();
    model.search.type(searchedText);
  }
  return state.services.navigator.push((page) => <CardsArchivePage model={model} page={page} />);
}
