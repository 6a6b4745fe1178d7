export { CardsOverviewPage } from './CardsOverviewPage';
