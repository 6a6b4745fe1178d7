import type { CardMessage } from '#features/cards/core';

/** What the place of an attachment can do with its item. Where an action is missing, so is its button. */
export interface AttachmentItemActions {
  /** Leads to the item in its card. */
  readonly locate?: ((item: CardMessage) => unknown) | undefined;
  readonly quote?: ((item: CardMessage) => unknown) | undefined;
  /** True when the item is gone; the user may have been asked first. */
  readonly remove?: ((item: CardMessage) => Promise<boolean>) | undefined;
}
