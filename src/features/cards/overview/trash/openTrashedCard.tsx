import type { CardThread } from '#features/cards/core';
import type { CardsOverviewServices } from '../state/CardsOverviewState';
import { CardsTrashModel } from './CardsTrashModel';
import { TrashedNotePage } from './TrashedNotePage';

/** Shows a card that lies in the trash. It can be restored there, but not changed. */
export function openTrashedCard(services: CardsOverviewServices, thread: CardThread): Promise<unknown> {
  const model = new CardsTrashModel(services);
  return services.navigator.push((page) => <TrashedNotePage model={model} thread={thread} page={page} />);
}
