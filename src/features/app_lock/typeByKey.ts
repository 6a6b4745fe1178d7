import type { PasscodeEntry } from './PasscodeEntry';

/** Latin, Arabic, Persian and Hindi keyboards each type digits of their own. */
const zeros = [...'0٠۰०'];

/** Whoever has a keyboard with keys types the passcode there. */
export function typeByKey(entry: Pick<PasscodeEntry, 'type' | 'erase'>, event: KeyboardEvent): void {
  if (event.ctrlKey || event.metaKey || event.altKey) return;
  const digit = digitOf(event.key);
  if (digit !== undefined && !event.repeat) entry.type(`${digit}`);
  else if (event.key === 'Backspace' || event.key === 'Delete') entry.erase();
}

function digitOf(key: string): number | undefined {
  if (key.length !== 1) return undefined;
  return zeros.map((zero) => key.charCodeAt(0) - zero.charCodeAt(0)).find((digit) => digit >= 0 && digit <= 9);
}
