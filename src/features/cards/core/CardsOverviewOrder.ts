import type { CardsOverviewOrderKind } from './enums';

/** The user's own order of one overview list. */
export interface CardsOverviewOrder {
  readonly kind: CardsOverviewOrderKind;
  /** Trimmed, not empty, without duplicates. */
  readonly threadIds: readonly string[];
  /** Column 0 or 1 by card id; only the sticky grid has them. */
  readonly stickyMasonryColumns: ReadonlyMap<string, number>;
}
