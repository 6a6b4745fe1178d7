export { CardsCloudBackends } from '#features/cards/sync';
