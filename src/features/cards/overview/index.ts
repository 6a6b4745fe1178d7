export type { CardSearchMatch } from './buildCardSearchMatch';
export { CardsOverviewPage } from './CardsOverviewPage';
export { CardsOverviewState } from './CardsOverviewState';
export { findCardElement } from './findCardElement';
export { openTrashedCard } from './openTrashedCard';
