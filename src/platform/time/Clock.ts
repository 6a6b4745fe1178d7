import type { Time } from './Time';

/** The one source of time. Ids, sort indexes and versions come from it, so it never gives the same microsecond twice. */
export interface Clock {
  /** Whole microseconds since 1970, strictly increasing. */
  nowMicros(): number;
  /** The current moment as local time. */
  now(): Time;
}
