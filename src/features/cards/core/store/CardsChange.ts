/** What one committed change touched. */
export interface CardsChange {
  /** The cards, each with the ids of its items that were written or deleted. */
  readonly threads: ReadonlyMap<string, ReadonlySet<string>>;
  readonly hasTemplates: boolean;
  readonly hasOverviewOrders: boolean;
}
