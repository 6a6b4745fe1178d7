import type { Remote } from '#platform';
import type { CardStore } from './CardStore';

/** The card store as the page sees it: every action gives a promise. */
export type CardsRepository = Remote<CardStore>;
