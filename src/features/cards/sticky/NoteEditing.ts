import { signal } from '@preact/signals';

/** Where the caret goes when an editor gets the focus. */
export type Caret = 'end' | 'all' | number;

export interface FocusRequest {
  readonly editorId: string;
  readonly caret: Caret;
}

export const titleEditorId = '__title__';

/** Which text of the note is being edited. An editor follows its focus request and reports focus and blur. */
export class NoteEditing {
  /** An item's id, or `titleEditorId`. */
  readonly activeEditorId = signal<string | null>(null);
  readonly focusRequest = signal<FocusRequest | null>(null);

  focus(editorId: string, caret: Caret = 'end'): void {
    this.activeEditorId.value = editorId;
    this.focusRequest.value = { editorId, caret };
  }

  editorFocused(editorId: string): void {
    this.activeEditorId.value = editorId;
    this.focusRequest.value = null;
  }

  editorBlurred(editorId: string): void {
    if (this.activeEditorId.value === editorId && !this.focusRequest.value) this.activeEditorId.value = null;
  }

  /** The page takes the focus away from its editors. */
  end(): void {
    this.focusRequest.value = null;
    this.activeEditorId.value = null;
  }
}
