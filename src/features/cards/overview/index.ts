export { CardsOverviewPage } from './CardsOverviewPage';
export { type CardsOverviewServices, CardsOverviewState } from './CardsOverviewState';
