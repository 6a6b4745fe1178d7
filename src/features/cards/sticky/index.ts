export { StickyNotePage } from './StickyNotePage';
export { StickyNoteState } from './StickyNoteState';
