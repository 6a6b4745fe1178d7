export { CardsOverviewPage } from './CardsOverviewPage';
export type { CardSearchMatch } from './state/buildCardSearchMatch';
export { CardsOverviewState } from './state/CardsOverviewState';
export { cardName } from './state/cardName';
export { findCardElement } from './state/findCardElement';
export { previewText } from './tiles/previewText';
export { openTrashedCard } from './trash/openTrashedCard';
