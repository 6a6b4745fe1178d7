export { StickyNotePage } from './StickyNotePage';
export { earlyEntries } from './state/earlyEntries';
export { NoteSettingsStore } from './state/NoteSettingsStore';
export { StickyNoteState } from './state/StickyNoteState';
