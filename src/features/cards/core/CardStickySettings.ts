/** How a card looks as a sticky note. */
export interface CardStickySettings {
  /** Never empty; "auto" lets the list choose. */
  readonly iconKey: string;
}
