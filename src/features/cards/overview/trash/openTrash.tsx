import type { CardsOverviewState } from '../state/CardsOverviewState';
import { CardsTrashModel } from './CardsTrashModel';
import { CardsTrashPage } from './CardsTrashPage';

export function openTrash({ services }: CardsOverviewState): Promise<unknown> {
  const model = new CardsTrashModel(services);
  return services.navigator.push((page) => <CardsTrashPage model={model} onBack={page.close} />);
}
