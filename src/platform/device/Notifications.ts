export interface ScheduledNotification {
  /** Replaces a notification with the same one. */
  readonly id: number;
  readonly title: string;
  readonly body: string;
  /** Comes back when the notification is tapped. */
  readonly payload: string;
  /** In milliseconds since 1970. */
  readonly at: number;
}

/** Notifications of this device. */
export interface Notifications {
  /** Whether they ring while the app is closed. */
  readonly ringsWhenClosed: boolean;
  /** False where there are none, and nothing the user could allow. */
  readonly isAvailable: boolean;
  isAllowed(): boolean;
  /** The user can still be asked. */
  isUndecided(): boolean;
  /** Asks the user where nothing is decided yet. Needs a tap shortly before. */
  askPermission(): Promise<boolean>;
  /** Rings at once when the time has passed. False when the device refuses. */
  schedule(notification: ScheduledNotification): Promise<boolean>;
  /** Those that have not rung, because their time is to come or the device slept through it. */
  pending(): Promise<readonly ScheduledNotification[]>;
  /** Those that are on the screen, since whichever start of the app. */
  shown(): Promise<readonly Pick<ScheduledNotification, 'id' | 'payload'>[]>;
  /** Takes it back, also when it is on the screen already. */
  cancel(id: number): Promise<void>;
}
