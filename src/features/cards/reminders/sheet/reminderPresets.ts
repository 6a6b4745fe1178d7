import { allTexts } from '#l10n/later';
import type { Preferences } from '#platform';

const presetsKey = 'reminder_presets_v1';
const dayMinutes = 1440;
export const defaultReminderPresets: readonly number[] = [60, dayMinutes, 7 * dayMinutes, 30 * dayMinutes];
export const fewestPresets = 2;

/** The lead times that the reminder sheet offers, in minutes and in the user's order. */
export function loadReminderPresets(preferences: Preferences): readonly number[] {
  const stored = (preferences.getTextList(presetsKey) ?? []).map(Number);
  const presets = [...new Set(stored.filter((minutes) => Number.isInteger(minutes) && minutes >= 1))];
  return presets.length < fewestPresets ? defaultReminderPresets : presets;
}

export function saveReminderPresets(preferences: Preferences, presets: readonly number[]): void {
  preferences.setTextList(presetsKey, presets.map(String));
}

/** In its largest unit: "2 wk". */
export function formatPresetDuration(minutes: number): string {
  const t = allTexts.value;
  if (minutes < 60) return t.durationMinutesShort(minutes);
  if (minutes < dayMinutes) return t.durationHoursShort(Math.floor(minutes / 60));
  if (minutes < 7 * dayMinutes) return t.durationDaysShort(Math.floor(minutes / dayMinutes));
  if (minutes < 30 * dayMinutes) return t.durationWeeksShort(Math.floor(minutes / (7 * dayMinutes)));
  return t.durationMonthsShort(Math.floor(minutes / (30 * dayMinutes)));
}
