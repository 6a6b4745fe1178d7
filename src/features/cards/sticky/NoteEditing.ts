import { signal } from '@preact/signals';

/** Where the caret goes when an editor gets the focus. */
export type Caret = 'end' | 'all' | number;

export interface FocusRequest {
  readonly editorId: string;
  readonly caret: Caret;
}

type TextField = HTMLInputElement | HTMLTextAreaElement;

export const titleEditorId = '__title__';

/** Which text of the note is being edited. An editor follows its focus request and reports focus and blur. */
export class NoteEditing {
  /** An item's id, or `titleEditorId`. */
  readonly activeEditorId = signal<string | null>(null);
  readonly focusRequest = signal<FocusRequest | null>(null);
  private field: TextField | null = null;

  focus(editorId: string, caret: Caret = 'end'): void {
    this.activeEditorId.value = editorId;
    this.focusRequest.value = { editorId, caret };
  }

  /** Keeps the caret where it is while the row of the edited text goes to another place. */
  keepFocus(): void {
    const { value: id } = this.activeEditorId;
    if (id && this.field) this.focus(id, this.field.selectionEnd ?? 'end');
  }

  /** Called by the editor that the request names. */
  follow({ editorId, caret }: FocusRequest, field: TextField): void {
    field.focus({ preventScroll: true });
    const { length } = field.value;
    const [start, end] = caret === 'all' ? [0, length] : caret === 'end' ? [length, length] : [caret, caret];
    field.setSelectionRange(start, end);
    this.editorFocused(editorId, field);
  }

  editorFocused(editorId: string, field: TextField): void {
    this.field = field;
    this.activeEditorId.value = editorId;
    this.focusRequest.value = null;
  }

  editorBlurred(editorId: string): void {
    if (this.activeEditorId.value === editorId && !this.focusRequest.value) this.activeEditorId.value = null;
  }

  end(): void {
    this.focusRequest.value = null;
    this.activeEditorId.value = null;
    this.field?.blur();
  }
}
