export { isInSnapshot } from '#features/cards/backup';
