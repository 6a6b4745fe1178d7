import type { CardsRepository } from '#features/cards/core';
import type { Clock, FileStore } from '#platform';

/** What it takes to bring files into cards. */
export interface AttachmentServices {
  readonly cards: CardsRepository;
  readonly files: FileStore;
  readonly clock: Clock;
}
