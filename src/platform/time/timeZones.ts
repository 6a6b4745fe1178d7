/** When the clock on the wall shows here what it showed at that moment in another time zone. */
export type MomentHere = (momentThere: number) => number;

export function zoneHere(): string {
  return new Intl.DateTimeFormat().resolvedOptions().timeZone;
}

export function momentHereFrom(zoneThere: string): MomentHere {
  const wallClock = new Intl.DateTimeFormat('sv', { timeZone: zoneThere, dateStyle: 'short', timeStyle: 'medium' });
  return (momentThere) => Date.parse(wallClock.format(momentThere).replace(' ', 'T')) + (momentThere % 1000);
}
