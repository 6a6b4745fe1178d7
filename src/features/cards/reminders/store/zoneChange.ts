import { type MomentHere, momentHereFrom, type Preferences, zoneHere } from '#platform';

const zoneKey = 'cards_reminder_time_zone_v1';

/** Null unless the device has come to another time zone since the last call. */
export function takeZoneChange(preferences: Preferences): MomentHere | null {
  const zone = zoneHere();
  const zoneBefore = preferences.getText(zoneKey);
  if (zone === zoneBefore) return null;
  preferences.setText(zoneKey, zone);
  return zoneBefore === null ? null : momentHereFrom(zoneBefore);
}
