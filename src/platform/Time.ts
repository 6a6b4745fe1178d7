/** A moment in whole microseconds since 1970, with the mark whether it was noted in UTC or as local wall-clock time. */
export interface Time {
  readonly micros: number;
  readonly isUtc: boolean;
}
