import { firstFrameMarkup, firstFrameStorage } from '#platform';

const screenKey = 'first_frame_outline';
const cardsKey = 'first_frame_cards';
const styleKey = 'first_frame_lock_style';
/** What the lock screen has of its own; the other styles are there from the start. */
const ownStyle = /\.(lock-screen|passcode|digit)/;

/** The next start shows nothing of the notes, not even for a moment. */
export function forgetLastScreen(): void {
  firstFrameStorage.remove(cardsKey);
  firstFrameStorage.set(screenKey, '');
}

/** With the lock off, the home page keeps itself there again. */
export function forgetLockScreen(): void {
  if (!firstFrameStorage.get(screenKey)?.includes('data-first-frame')) firstFrameStorage.remove(screenKey);
  firstFrameStorage.remove(styleKey);
}

/** Keeps the lock screen for `firstFrame.js`, which shows it at the next start and takes the first digits. */
export function keepLockScreen(screen: Element): void {
  const rules = [...document.styleSheets].flatMap((sheet) => [...sheet.cssRules]).map((rule) => rule.cssText);
  firstFrameStorage.set(styleKey, rules.filter((rule) => ownStyle.test(rule)).join('\n'));
  firstFrameStorage.set(screenKey, firstFrameMarkup(screen.cloneNode(true) as Element));
}

/** Called when the real screen takes the frame's place; null when there was none. */
export function takeEarlyDigits(): string | null {
  const digits = globalThis.earlyDigits ?? null;
  const frame = document.getElementById('first-frame');
  globalThis.earlyDigits = undefined;
  if (!frame) return null;
  frame.remove();
  document.adoptedStyleSheets = document.adoptedStyleSheets.slice(0, 1); // An older version may have kept its style.
  return digits;
}
