/** The name alone: without folders, control characters and marks that show another ending than the file has. */
export function plainFileName(name: string): string {
  const base = name.split(/[/\\]/).at(-1) ?? '';
  return base.replace(/[\p{Cc}\p{Bidi_Control}]/gu, '').trim();
}
