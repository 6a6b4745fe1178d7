import type { CardThread } from '#features/cards/core';
import type { CardsOverviewState } from '../state/CardsOverviewState';
import { TemplatesModel } from './TemplatesModel';
import { TemplatesSheet } from './TemplatesSheet';

/** Lets the user choose a template, and opens the card that was made from it. */
export async function startFromTemplate(state: CardsOverviewState): Promise<void> {
  const model = new TemplatesModel(state.services);
  await model.load();
  const thread = await state.services.navigator.push<CardThread>(
    (page) => <TemplatesSheet model={model} page={page} />,
    'sheet',
  );
  if (thread) await state.openCard(thread);
}
