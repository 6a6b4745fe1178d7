/** Where a picture shows: behind a whole page, or on a card in a list, where a small version is enough. */
export type PictureVariant = 'page' | 'card';
