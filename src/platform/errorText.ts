/** What went wrong, as the user can read it. */
export function errorText(error: unknown): string {
  return error instanceof Error ? error.message : String(error);
}
