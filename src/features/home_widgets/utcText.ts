/** The form in which widgets read when something was or will be: phones know no more than milliseconds. */
export function utcText(micros: number): string {
  return new Date(Math.floor(micros / 1000)).toISOString();
}
