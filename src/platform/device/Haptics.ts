/** Short vibrations that answer a touch. */
export interface Haptics {
  /** False where no page can vibrate, as on iPhones. */
  readonly isAvailable: boolean;
  /** Something was pressed. */
  tap(): void;
  /** Something weighty happened: a row was lifted, a card deleted. */
  impact(): void;
  /** A value moved on by one step. */
  selection(): void;
}
