const minutes = [0.5, 2, 10, 30, 360];

/** How long to leave alone what has failed so often in a row. */
export function retryDelayMicros(failures: number): number {
  return (minutes[Math.min(failures, minutes.length) - 1] ?? 0) * 60_000_000;
}
