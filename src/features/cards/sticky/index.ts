export type { NoteItem } from './NoteItems';
export type { StickyNoteRevealTarget } from './NoteSearch';
export {
  type BlankTapBehavior,
  type EditorEnterBehavior,
  NoteSettingsStore,
  type StickyAttachmentEntryPosition,
} from './NoteSettingsStore';
export { StickyNotePage } from './StickyNotePage';
export { type StickyNoteServices, StickyNoteState } from './StickyNoteState';
export type { TodoPriorityLabels } from './todoPriorityLabels';
