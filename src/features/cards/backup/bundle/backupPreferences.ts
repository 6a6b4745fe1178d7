import { isJsonMap } from '#features/cards/core';
import type { Preferences, PreferenceValue } from '#platform';
import { parseJson } from './backupDocument';

type Entries = ReadonlyMap<string, PreferenceValue>;

/**
 * What these keys begin is true of one device alone: its login and passcode, what it rings for, its folders, and that its
 * user has seen the welcome.
 */
const ofThisDevice = [
  'app_lock_',
  'cards_webdav_sync_',
  'cards_alarm_queue_v2::',
  'cards_calendar_event_v1::',
  'cards_calendar_events_map_v2::',
  'cards_calendar_events_v1::',
  'cards_calendar_id_v1::',
  'cards_calendar_server_',
  'cards_calendar_sync_v1::',
  'cards_reminder_last_round_v1',
  'cards_reminder_silence_',
  'cards_reminder_time_zone_v1',
  'cards_reminder_told_v1',
  'cards_starter_experience.welcome_version',
  'cards_loose_files_v1',
  'cards_text_versions_last_look_micros_v1',
  'cards_trash_last_run_micros_v1',
  'device_calendar_',
  'host_login_',
  'cards.auto_backup.last_',
  'cards.auto_export.android_tree_uri.',
  'cards.auto_export.directory_path.',
  'cards.auto_export.ios_bookmark.',
  'cards.auto_export.last_',
  'cards.manual_export.last_',
];

/** The settings that travel. */
export function exportPreferences(preferences: Preferences): Entries {
  return new Map([...preferences.entries('')].filter(([key]) => !isOfThisDevice(key)));
}

/** All settings as they are after a restore: those of the backup, and what belongs to this device. */
export function importedPreferences(imported: Entries, preferences: Preferences): Entries {
  const own = [...preferences.entries('')].filter(([key]) => isOfThisDevice(key));
  return new Map([...[...imported].filter(([key]) => !isOfThisDevice(key)), ...own]);
}

export function encodePreferences(entries: Entries): string {
  const members = [...entries].map(([key, { type, value }]) => {
    const text = JSON.stringify(value);
    // 56 and 56.0 are different values to other versions of the app.
    return `${JSON.stringify(key)}:${type === 'double' && Number.isInteger(value) ? `${text}.0` : text}`;
  });
  return `{${members.join()}}`;
}

export function decodePreferences(text: string): Entries {
  const json = parseJson(text, 'Backup file prefs.json is not valid JSON');
  if (!isJsonMap(json)) throw new Error('Backup file prefs.json has an invalid structure');
  const doubles = keysOfDoubles(text);
  const entries = new Map<string, PreferenceValue>();
  for (const [key, value] of Object.entries(json)) {
    if (value === null) continue;
    if (typeof value === 'string') entries.set(key, { type: 'text', value });
    else if (typeof value === 'boolean') entries.set(key, { type: 'boolean', value });
    else if (typeof value === 'number') entries.set(key, { type: doubles.has(key) ? 'double' : 'integer', value });
    else if (Array.isArray(value)) entries.set(key, { type: 'textList', value: value.map(String) });
    else throw new Error(`Unsupported preference value: ${key}`);
  }
  return entries;
}

/** Those whose number is written with a point or an exponent, which parsed JSON does not tell. */
function keysOfDoubles(json: string): ReadonlySet<string> {
  const textsBeforeNumbers = json.matchAll(/("[^"\\]*(?:\\.[^"\\]*)*")(?:\s*:\s*(-?\d[\d.eE+-]*))?/g);
  const keys = [...textsBeforeNumbers].filter(([, , number]) => /[.eE]/.test(number ?? '')).map(([, key]) => key ?? '');
  return new Set(keys.map((key) => JSON.parse(key)));
}

function isOfThisDevice(key: string): boolean {
  return ofThisDevice.some((beginning) => key.startsWith(beginning));
}
