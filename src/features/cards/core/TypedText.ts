interface TypedTextActions {
  readonly keepDraft: (text: string) => Promise<void>;
  /** Called when the typing pauses. */
  readonly save: (text: string) => Promise<void>;
  readonly onError: (error: unknown) => void;
  readonly pauseMillis?: number;
}

/** A text while it is being typed: every keystroke is kept at once, a pause makes it a change of its card. */
export class TypedText {
  private unsaved: string | null = null;
  private unkept: string | null = null;
  private isKeeping = false;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly actions: TypedTextActions) {}

  get isSaved(): boolean {
    return this.unsaved === null;
  }

  type(text: string): void {
    this.unsaved = text;
    void this.keep(text);
    clearTimeout(this.timer);
    this.timer = setTimeout(() => void this.flush(), this.actions.pauseMillis ?? 350);
  }

  /** What was typed became something else and is no change any more. */
  forget(): void {
    clearTimeout(this.timer);
    this.unsaved = null;
    this.unkept = null;
  }

  /** Makes what was typed a change now. After an error the text waits for the next try. */
  async flush(): Promise<void> {
    clearTimeout(this.timer);
    const text = this.unsaved;
    if (text === null) return;
    this.unsaved = null;
    this.unkept = null; // The change ends the draft; an older one must not come after it.
    try {
      await this.actions.save(text);
    } catch (error) {
      if (this.unsaved === null) void this.keep(text);
      this.unsaved ??= text;
      this.actions.onError(error);
    }
  }

  /** While the store is busy with one draft, only the newest of the next ones matters. */
  private async keep(text: string): Promise<void> {
    this.unkept = text;
    if (this.isKeeping) return;
    this.isKeeping = true;
    while (this.unkept !== null) {
      const draft = this.unkept;
      this.unkept = null;
      await this.actions.keepDraft(draft).catch(this.actions.onError);
    }
    this.isKeeping = false;
  }
}
