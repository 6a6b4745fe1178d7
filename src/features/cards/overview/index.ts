export type { CardSearchMatch } from './buildCardSearchMatch';
export { CardsOverviewPage } from './CardsOverviewPage';
export { type CardsOverviewServices, CardsOverviewState } from './CardsOverviewState';
