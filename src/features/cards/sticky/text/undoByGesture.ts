import type { StickyNoteState } from '../state/StickyNoteState';

/**
 * Follows a shaken phone, three fingers or the browser's menu: a field alone does not know what else was done in the note
 * since.
 */
export function undoByGesture(note: StickyNoteState, event: InputEvent): void {
  const takeStep = { historyUndo: () => note.undo(), historyRedo: () => note.redo() }[event.inputType];
  if (!takeStep) return;
  event.preventDefault();
  takeStep();
  setTimeout(() => {
    if (note.history.canUndo.peek() && !document.queryCommandEnabled('undo')) letBrowserUndo();
  });
}

/**
 * Safari spends one of its own steps each time, and phones offer no undoing once it has none left. A letter that comes and
 * goes is a new one.
 */
function letBrowserUndo(): void {
  const field = document.activeElement;
  if (!(field instanceof HTMLTextAreaElement)) return;
  const ignore = (event: Event) => event.stopImmediatePropagation();
  const types = ['beforeinput', 'input'];
  for (const type of types) window.addEventListener(type, ignore, true);
  field.setSelectionRange(field.selectionEnd, field.selectionEnd);
  document.execCommand('insertText', false, '.');
  document.execCommand('delete');
  for (const type of types) window.removeEventListener(type, ignore, true);
}
