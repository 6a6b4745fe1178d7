import type { Clock, Time } from '#platform';

const limit = 180;

export interface CardsSyncEvent {
  readonly time: Time;
  readonly name: string;
  readonly data: Readonly<Record<string, unknown>>;
}

/** The latest steps of synchronisation, for those who look for a fault. */
export class SyncEventLog {
  private events: readonly CardsSyncEvent[] = [];

  constructor(private readonly clock: Clock) {}

  record = (name: string, data: CardsSyncEvent['data'] = {}): void => {
    this.events = [...this.events, { time: this.clock.now(), name, data }].slice(-limit);
  };

  list(): readonly CardsSyncEvent[] {
    return this.events;
  }
}
