import { signal } from '@preact/signals';
import { typeEarlyText } from '#ui_kit';

/** Where the caret goes when an editor gets the focus. */
type Caret = 'end' | 'all' | number;

interface FocusRequest {
  readonly editorId: string;
  readonly caret: Caret;
  /** The editor has the focus already and only might lose it. */
  readonly isKept: boolean;
}

type TextField = HTMLInputElement | HTMLTextAreaElement;

/** An editor that is not there by then, because a section was folded, will not come. */
const patienceMillis = 1000;

export const titleEditorId = '__title__';

/** Which text of the note is being edited. An editor follows its focus request and reports focus and blur. */
export class NoteEditing {
  /** An item's id, or `titleEditorId`. */
  readonly activeEditorId = signal<string | null>(null);
  readonly focusRequest = signal<FocusRequest | null>(null);
  private field: TextField | null = null;
  /** Where the caret stood when each editor was left. */
  private readonly carets = new Map<string, number>();
  private readonly origins = new Map<string, string>();

  focus(editorId: string, caret: Caret = 'end', isKept = false): void {
    const request = { editorId, caret, isKept };
    this.activeEditorId.value = editorId;
    this.focusRequest.value = request;
    setTimeout(() => {
      if (this.focusRequest.peek() === request) this.end();
    }, patienceMillis);
  }

  /** The editor of a new entry. */
  begin(editorId: string): void {
    const origin = this.activeEditorId.peek();
    if (origin) this.origins.set(editorId, origin);
    this.focus(editorId);
  }

  /** Where the user was writing before they began the entry. */
  originOf(editorId: string): string | null {
    return this.origins.get(editorId) ?? null;
  }

  /** Goes on where the user was before they left the editor. */
  focusAgain(editorId: string): void {
    this.focus(editorId, this.carets.get(editorId));
  }

  /** Keeps the caret where it is while the row of the edited text may go to another place. */
  keepFocus(): void {
    const id = this.activeEditorId.peek();
    if (id && this.field && !this.focusRequest.peek()) this.focus(id, this.field.selectionEnd ?? 'end', true);
  }

  /** Called by the editor that the request names. */
  follow({ editorId, caret, isKept }: FocusRequest, field: TextField): void {
    if (isKept && field === document.activeElement) {
      this.focusRequest.value = null; // Setting the caret would disturb an input method.
      return;
    }
    field.focus({ preventScroll: true });
    const { length } = field.value;
    const [start, end] = caret === 'all' ? [0, length] : caret === 'end' ? [length, length] : [caret, caret];
    field.setSelectionRange(start, end);
    this.editorFocused(editorId, field);
    void typeEarlyText();
  }

  editorFocused(editorId: string, field: TextField): void {
    this.field = field;
    this.activeEditorId.value = editorId;
    this.focusRequest.value = null;
  }

  editorBlurred(editorId: string, { selectionEnd }: TextField): void {
    this.carets.set(editorId, selectionEnd ?? 0);
    if (this.activeEditorId.value === editorId && !this.focusRequest.value) this.activeEditorId.value = null;
  }

  end(): void {
    this.focusRequest.value = null;
    this.activeEditorId.value = null;
    this.field?.blur();
  }
}
