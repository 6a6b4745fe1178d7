export { earlyEntries } from './earlyEntries';
export { NoteSettingsStore } from './NoteSettingsStore';
export { StickyNotePage } from './StickyNotePage';
export { StickyNoteState } from './StickyNoteState';
