export {
  type BlankTapBehavior,
  type EditorEnterBehavior,
  NoteSettingsStore,
  type StickyAttachmentEntryPosition,
} from './NoteSettingsStore';
export { StickyNotePage } from './StickyNotePage';
export { StickyNoteState } from './StickyNoteState';
export type { TodoPriorityLabels } from './todoPriorityLabels';
