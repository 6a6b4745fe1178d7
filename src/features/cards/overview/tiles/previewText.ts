/** More letters than any preview has room for. */
const most = 1000;

/** The beginning of a text. All of it may be a whole book, which would take the browser long to lay out. */
export function previewText(content: string): string {
  return content.trimStart().slice(0, most).trimEnd();
}
