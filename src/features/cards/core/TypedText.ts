const pauseMillis = 600;

/** A text while it is being typed: every keystroke is kept at once, a pause makes it a change of its card. */
export class TypedText {
  private unsaved: string | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly keepDraft: (text: string) => Promise<void>,
    private readonly save: (text: string) => Promise<void>,
    private readonly onError: (error: unknown) => void,
  ) {}

  type(text: string): void {
    this.unsaved = text;
    this.keepDraft(text).catch(this.onError);
    clearTimeout(this.timer);
    this.timer = setTimeout(() => void this.flush(), pauseMillis);
  }

  /** Makes what was typed a change now. After an error the text waits for the next try. */
  async flush(): Promise<void> {
    clearTimeout(this.timer);
    const text = this.unsaved;
    if (text === null) return;
    this.unsaved = null;
    try {
      await this.save(text);
    } catch (error) {
      this.unsaved ??= text;
      this.onError(error);
    }
  }
}
