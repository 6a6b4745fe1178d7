/** Lets others work in between, such as the page for its user. */
export function nextTask(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve));
}
