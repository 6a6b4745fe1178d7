const pauseMillis = 1000;

/** What shows up by itself waits for this: it would take the keyboard away in the middle of a word. */
export async function untilWritingEnds(): Promise<void> {
  while (document.activeElement?.matches('textarea, input:not([type=checkbox], [type=range])')) {
    await new Promise((resolve) => setTimeout(resolve, pauseMillis));
  }
}
