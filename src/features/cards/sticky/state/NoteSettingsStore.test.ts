import { beforeEach, expect, test } from 'vitest';
import { openMemorySql, type Preferences, PreferencesTable } from '#platform';
import { NoteSettingsStore } from './NoteSettingsStore';

let preferences: Preferences;
let settings: NoteSettingsStore;

beforeEach(async () => {
  preferences = new PreferencesTable(await openMemorySql());
  settings = new NoteSettingsStore(preferences);
});

const globalLabels = 'cards_note_todo_priority_labels_global_v1';
const english = { high: 'High', medium: 'Medium', low: 'Low', none: 'None' };

test('the Enter key is decided once, by whether there are notes from before', () => {
  expect(settings.editorEnterBehavior).toBe('nextItem');
  settings.decideEditorEnterBehavior(true);
  settings.decideEditorEnterBehavior(false);
  expect(settings.editorEnterBehavior).toBe('newline');
});

test('stored values that make no sense are repaired', () => {
  preferences.setText('cards_note_attachment_entry_position_v1', ' floating ');
  preferences.setText('cards_note_blank_tap_default_type_v1', 'Idea');
  preferences.setDouble('cards_note_attachment_entry_floating_diameter_v1', 80);
  preferences.setDouble('cards_note_attachment_entry_floating_dx_v1', -0.5);
  preferences.setTextList('cards_note_todo_priority_collapsed_v1::a', ['high', 'urgent', ' low ', '']);
  expect(settings.attachmentEntry).toBe('floating');
  expect(settings.blankTapDefaultType).toBe('todo');
  expect(settings.floatingEntryDiameter).toBe(60);
  expect(settings.floatingEntryOffset).toEqual({ dx: 0, dy: 1 });
  expect([...settings.todoPriorityCollapsed('a')]).toEqual(['high', 'low']);
});

test('what a note remembers leaves no key behind when it is back to the usual', () => {
  settings.saveSelectedTodoGroup('a', ' g1 ');
  settings.saveCompletedSectionCollapsed('a', true);
  settings.saveTodoPriorityCollapsed('a', new Set(['none', 'high']));
  expect([...preferences.entries('').values()].map(({ value }) => value)).toEqual([true, ['high', 'none'], 'g1']);
  settings.saveSelectedTodoGroup('a', ' ');
  settings.saveCompletedSectionCollapsed('a', false);
  settings.saveTodoPriorityCollapsed('a', new Set());
  expect(preferences.entries('').size).toBe(0);
});

test.each([
  ['the untouched labels of another language', '{"high":"Hoch","medium":"Mittel","low":"Niedrig","none":"Keine"}', {}],
  ['a list', '["High"]', {}],
  ['no JSON', 'High', {}],
  ['a blank label', '{"high":"Now","low":"   "}', { high: 'Now' }],
  [
    'a label that is a number',
    '{"high":"Now","medium":"Soon","low":3,"none":"Later"}',
    {
      high: 'Now',
      medium: 'Soon',
      none: 'Later',
    },
  ],
])('priority labels stored as %s', (_, stored, own) => {
  preferences.setText(globalLabels, stored);
  expect(settings.todoPriorityLabels('a')).toEqual({ ...english, ...own });
});

test('saved priority labels hold for all notes, and the usual ones are not stored', () => {
  preferences.setText('cards_note_todo_priority_labels_v1::a', JSON.stringify({ ...english, high: 'Old' }));
  expect(settings.todoPriorityLabels('a').high).toBe('Old');
  settings.saveTodoPriorityLabels('a', { ...english, high: ' ', low: ' Someday ' });
  expect(settings.todoPriorityLabels('b')).toEqual({ ...english, low: 'Someday' });
  settings.saveTodoPriorityLabels('a', english);
  expect(preferences.entries('').size).toBe(0);
});
