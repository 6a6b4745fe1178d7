/** A moment in whole microseconds since 1970, with the mark whether it was noted in UTC or as local wall-clock time. */
export interface Time {
  readonly micros: number;
  readonly isUtc: boolean;
}

export const Time = {
  /** For showing and calendar arithmetic only: a `Date` drops the microseconds and the mark. */
  toDate(time: Time): Date {
    return new Date(Math.floor(time.micros / 1000));
  },
  /** The same in milliseconds since 1970. */
  toMillis(time: Time): number {
    return Math.floor(time.micros / 1000);
  },
  /** The moment of a `Date` as local time. */
  fromDate(date: Date): Time {
    return { micros: date.getTime() * 1000, isUtc: false };
  },
};
