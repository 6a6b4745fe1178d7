/** Finding links and marking what is searched would keep the reader of such a text waiting. It is drawn plainly. */
export function isLongText(text: string): boolean {
  return text.length > 20_000;
}

const mostNameLetters = 80;

/** What the controls beside a text are called by: nobody wants to hear all of a long one for each of them. */
export function nameFromText(text: string): string {
  const name = text.trim();
  return name.length > mostNameLetters ? `${name.slice(0, mostNameLetters).trimEnd()}…` : name;
}

/** Browsers need seconds to find out where a line of a million letters begins by its script. */
export function hasLongLine(text: string): boolean {
  return isLongText(text) && text.split('\n').some((line) => line.length > 5000);
}
