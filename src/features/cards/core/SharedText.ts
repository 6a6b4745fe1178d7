import { adaptedText, changedText, isWrittenAnew, restoredText } from './joinedText';
import { TypedText } from './TypedText';

export interface TextChange {
  readonly before: string;
  readonly after: string;
}

interface SharedTextActions {
  readonly keepDraft: (text: string) => Promise<void>;
  /** Called when the typing pauses. */
  readonly save: (change: TextChange) => Promise<void>;
  readonly onError: (error: unknown) => void;
  readonly pauseMillis?: number;
}

/**
 * A text that is written in here and maybe on other devices, too. Its field takes in nothing until the user leaves it; what
 * is stored meanwhile is joined from both.
 */
export class SharedText {
  private readonly typed: TypedText;
  /** What stood in the field when it was saved last, or came from the store. */
  private saved: string;
  /** What stood there when the user began to write, or when others last stored a text that knows what was written here. */
  private begun: string;

  constructor(
    /** As the store has it. */
    public stored: string,
    private readonly actions: SharedTextActions,
  ) {
    this.saved = stored;
    this.begun = stored;
    this.typed = new TypedText({
      ...actions,
      keepDraft: (text) => actions.keepDraft(this.joined(text)),
      save: (text) => this.save(text.trim()),
    });
  }

  get isSaved(): boolean {
    return this.typed.isSaved;
  }

  get isBeingTyped(): boolean {
    return this.typed.isBeingTyped;
  }

  begin(shown: string): void {
    this.begun = shown;
  }

  type(text: string): void {
    this.typed.type(text);
  }

  flush(): Promise<void> {
    return this.typed.flush();
  }

  /** The field shows what the store gets. */
  show(text: string): void {
    this.stored = text;
    this.saved = text;
  }

  /** The store has this text now. Gives what the field shows, which stays while it is written in. */
  follow(stored: string, shown: string, isWritten: boolean): string {
    const isOfOthers = stored !== this.stored;
    this.stored = stored;
    if (isOfOthers && !this.isUnknownToOthers) this.begun = this.saved;
    const isSame = stored.trim() === shown.trim();
    if (!isSame && (isWritten || !this.isSaved)) return shown;
    this.saved = stored;
    return isSame ? shown : stored; // The field keeps blanks that are not stored.
  }

  /**
   * The user leaves the field. Gives what it shows from now on: also what others wrote. But where they left nothing of what
   * was written here, that is the later change.
   */
  leave(shown: string): string {
    void this.flush();
    const left = this.isUnknownToOthers ? this.joined(shown) : this.stored;
    this.saved = this.stored;
    if (shown.trim() === this.stored.trim()) return shown;
    if (left !== this.stored) this.type(left);
    return left;
  }

  /** A change of an earlier text as one of the present text, or null where others have changed the same words since. */
  adapt({ before, after }: TextChange): TextChange | null {
    const adapted = adaptedText(before, after, this.stored);
    return adapted === this.stored ? null : { before: this.stored, after: adapted };
  }

  private get isUnknownToOthers(): boolean {
    return this.saved !== this.stored && isWrittenAnew(this.begun, this.saved, this.stored);
  }

  private joined(written: string): string {
    if (this.isUnknownToOthers) return restoredText(this.begun, written, this.stored);
    return changedText(this.saved, written, this.stored);
  }

  private async save(written: string): Promise<void> {
    const { saved, stored } = this;
    const after = this.joined(written);
    [this.saved, this.stored] = [written, after];
    try {
      await this.actions.save({ before: stored, after });
    } catch (error) {
      if (this.saved === written) [this.saved, this.stored] = [saved, stored];
      else this.saveWhole();
      throw error;
    }
  }

  /** What was saved last was built on a text that the store never got. */
  private saveWhole(): void {
    const { saved } = this;
    [this.saved, this.stored] = ['', ''];
    if (this.isSaved) this.type(saved);
  }
}
