import { beforeEach, expect, test } from 'vitest';
import { openMemorySql, type Preferences, PreferencesTable } from '#platform';
import { loadReminderAlertDefaults, saveReminderAlertDefaults } from './reminderAlertDefaults';
import { defaultReminderPresets, formatPresetDuration, loadReminderPresets } from './reminderPresets';

let preferences: Preferences;

beforeEach(async () => {
  preferences = new PreferencesTable(await openMemorySql());
});

test.each([
  ['in the stored order', ['90', '30'], [90, 30]],
  ['without what is no time', ['30', 'abc', '', '0', '1.5', '90', '30'], [30, 90]],
  ['as at first when fewer than two are left', ['30', 'abc'], defaultReminderPresets],
])('presets come %s', (_, stored, presets) => {
  preferences.setTextList('reminder_presets_v1', stored);
  expect(loadReminderPresets(preferences)).toEqual(presets);
});

test.each([
  [59, '59 min'],
  [1439, '23 hr'],
  [1500, '1 day'],
  [4320, '3 days'],
  [14_400, '1 wk'],
  [43_200, '1 mo'],
])('%i minutes read as %s', (minutes, text) => {
  expect(formatPresetDuration(minutes)).toBe(text);
});

test('a new reminder rings, until the user chose otherwise; without any target it rings again', () => {
  expect(loadReminderAlertDefaults(preferences)).toEqual({ toAlarm: true, toCalendar: false });
  saveReminderAlertDefaults(preferences, { toAlarm: false, toCalendar: true });
  saveReminderAlertDefaults(preferences, { toAlarm: false, toCalendar: false });
  expect(loadReminderAlertDefaults(preferences)).toEqual({ toAlarm: false, toCalendar: true });
  preferences.setBoolean('cards_reminder_default_to_calendar_v1', false);
  expect(loadReminderAlertDefaults(preferences)).toEqual({ toAlarm: true, toCalendar: false });
});
