/** As many reminders as a slow phone looks at in a fraction of a frame. */
export const portionLength = 20;

/** Lets the page react to its user before the next portion. */
export function nextTask(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve));
}
