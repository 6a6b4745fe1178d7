import type { Preferences } from '#platform';

const zoneKey = 'cards_reminder_time_zone_v1';

/** When the clock on the wall shows here what it showed at that moment in the time zone before. */
export type MomentHere = (momentThere: number) => number;

/** Null unless the device has come to another time zone since the last call. */
export function takeZoneChange(preferences: Preferences): MomentHere | null {
  const zone = new Intl.DateTimeFormat().resolvedOptions().timeZone;
  const zoneBefore = preferences.getText(zoneKey);
  if (zone === zoneBefore) return null;
  preferences.setText(zoneKey, zone);
  if (zoneBefore === null) return null;
  const wallClock = new Intl.DateTimeFormat('sv', { timeZone: zoneBefore, dateStyle: 'short', timeStyle: 'medium' });
  return (momentThere) => Date.parse(wallClock.format(momentThere).replace(' ', 'T')) + (momentThere % 1000);
}
