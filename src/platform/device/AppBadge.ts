/** The number of due reminders on the app's icon; 0 takes it away. */
export interface AppBadge {
  show(count: number): Promise<void>;
}
